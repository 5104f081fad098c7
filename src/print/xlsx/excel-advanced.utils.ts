/*
 * Builds two kinds of Excel form that are filled in and imported again. The first has free columns
 * and is saved at once: instructions, a heading row and empty rows down to a fixed last one, with
 * dropdowns that read their values from a hidden second sheet. The second has fixed columns and
 * one row per student, and is returned as a Blob for the caller to use. Both only describe their
 * sheets as data; saveWorkbook.ts turns these into a file.
 */
import { createWorkbook, saveWorkbook } from './saveWorkbook'
import type { CellStyle, WorkbookRow } from './workbook'

export type ImportTemplateColumn = {
  header: string
  /** The record's field that the import fills; the file doesn't show it. */
  key: string
  /** In characters. */
  width?: number
  /**
   * Only colours the heading gold; an empty cell is not refused.
   */
  required?: boolean
  /** Takes only the values listed under this key. */
  dropdown?: { refKey: string }
  /**
   * Changes only the empty value that the input rows start with; the column is formatted as text
   * like its neighbours.
   */
  isDate?: boolean
}

export type ImportTemplateOptions = {
  fileName: string
  instructions?: string[]
  /**
   * Each key becomes a column of the hidden sheet, with its values below it.
   */
  referenceData?: Record<string, string[]>
}

/** The last row that is ready to be filled in. */
const lastRow = 3000

const black = { color: 'FF000000' }
const templateHead: CellStyle = {
  bold: true,
  color: 'FFFFFFFF',
  fill: 'FF334155',
  align: 'center',
  isMiddle: true,
  borders: { top: black, right: black, bottom: black, left: black },
}
const requiredHead: CellStyle = { ...templateHead, color: 'FF000000', fill: 'FFFFD700' }
const instruction: CellStyle = { size: 9, italic: true, color: 'FF555555' }
const pale = { color: 'FFEEEEEE' }
/**
 * Text format for every input column, so that a typed 0012 keeps its zeros.
 */
const input: CellStyle = { isText: true, borders: { right: pale, bottom: pale, left: pale } }

/** Saves an empty form for an import, whose columns offer the school's own majors, classes or subjects to choose from. */
export function downloadStyledImportTemplate(
  columns: ImportTemplateColumn[],
  { fileName, instructions, referenceData = {} }: ImportTemplateOptions,
): Promise<void> {
  // Four instructions and the blank row after them make five rows, so the headings stand in row 6.
  // Without instructions they stand in row 1.
  const top: WorkbookRow[] = instructions
    ? [...instructions.map((text) => ({ values: [`• ${text}`], style: instruction })), { values: [] }]
    : []
  const headRow = top.length + 1
  // One row for all: the same record is copied to the worker once.
  const inputRow: WorkbookRow = { values: columns.map(({ isDate }) => (isDate ? '' : null)) }

  const references = Object.entries(referenceData)
  // The 0 is for a form without reference lists, as Math.max of nothing is -Infinity.
  const longest = Math.max(0, ...references.map(([, values]) => values.length))
  // A column without a dropdown, or whose key is not in referenceData, finds index -1 and so no
  // count; it is left out just like one with an empty list.
  const choices = columns.flatMap(({ dropdown }, place) => {
    const column = references.findIndex(([key]) => key === dropdown?.refKey)
    const count = references[column]?.[1].length
    // A school without majors yet could otherwise enter nothing at all.
    if (!count) return []
    // The first letter is the column's place in the form, the second that of its list in the
    // hidden sheet. Twelve values under the second key are read from $B$2:$B$13, since row 1 holds
    // the key.
    const [letter, source] = [columnLetter(place), columnLetter(column)]
    return {
      range: `${letter}${headRow + 1}:${letter}${lastRow}`,
      from: `'REFERENSI'!$${source}$2:$${source}$${count + 1}`,
    }
  })

  // The name REFERENSI must match the one in the dropdown formulas above. With headings in row 6,
  // 2994 input rows follow, 7 to 3000, the same rows that the dropdowns cover.
  const sheets = [
    {
      name: 'Input Data',
      columns: columns.map(({ width = 20 }) => ({ width, style: input })),
      rows: [
        ...top,
        {
          values: columns.map(({ header }) => header.toUpperCase()),
          style: columns.map(({ required }) => (required ? requiredHead : templateHead)),
        },
        ...Array<WorkbookRow>(lastRow - headRow).fill(inputRow),
      ],
      frozenRows: headRow,
      headRow,
      choices,
    },
    {
      name: 'REFERENSI',
      isHidden: true,
      columns: [],
      rows: [
        { values: references.map(([key]) => key.toUpperCase()) },
        ...Array.from({ length: longest }, (_, row) => ({
          values: references.map(([, values]) => values[row] ?? null),
        })),
      ],
    },
  ]
  return saveWorkbook(sheets, fileName)
}

/** `A` for the first column, `AA` for the 27th. */
const columnLetter = (place: number): string =>
  (place < 26 ? '' : columnLetter(Math.floor(place / 26) - 1)) + String.fromCharCode(65 + (place % 26))

export type NilaiRaporImportRequest = {
  nama_mapel: string
  nama_kelas: string
  tahun_pelajaran: string
  semester: string
  students: { nis: string; nama: string }[]
}

const centred: CellStyle = { align: 'center', isMiddle: true }
const indigo = { color: 'FF6366F1' }
const gradeHead: CellStyle = {
  ...centred,
  size: 10,
  bold: true,
  color: 'FFFFFFFF',
  fill: 'FF4338CA',
  borders: { top: indigo, right: indigo, left: indigo, bottom: { color: 'FF312E81', isMedium: true } },
}
const light = { color: 'FFE2E8F0' }
const grade: CellStyle = { borders: { top: light, right: light, bottom: light, left: light } }
const gradeNumber: CellStyle = { ...grade, align: 'center' }
/**
 * Text, unlike the running number, because student numbers can start with zeros.
 */
const gradeNis: CellStyle = { ...gradeNumber, isText: true }

/**
 * Gives the headings as well as the widths and cell styles. The order must match the values of the
 * student rows below: three that are filled in, then six empty ones.
 */
const gradeColumns = [
  { header: 'NO', width: 6, style: gradeNumber },
  { header: 'NIS', width: 16, style: gradeNis },
  { header: 'NAMA SISWA', width: 30, style: grade },
  { header: 'SUMATIF 1', width: 12, style: grade },
  { header: 'SUMATIF 2', width: 12, style: grade },
  { header: 'SUMATIF 3', width: 12, style: grade },
  { header: 'SUMATIF 4', width: 12, style: grade },
  { header: 'SUMATIF AKHIR', width: 14, style: grade },
  { header: 'CAPAIAN KOMPETENSI (CP)', width: 50, style: grade },
]

/** The grade sheet of one subject in one class, for teachers to fill in and import again. */
export function buildNilaiRaporImportWorkbook(request: NilaiRaporImportRequest): Promise<Blob> {
  const { nama_mapel, nama_kelas, tahun_pelajaran, semester, students } = request
  const heading = `FORMAT IMPOR NILAI RAPOR — ${nama_mapel.toUpperCase()} (${nama_kelas.toUpperCase()})`
  const period = `Tahun Pelajaran: ${tahun_pelajaran} | Semester: ${semester}`
  // Heading, period and a blank row come first, so the column headings are row 4 and the first
  // student is in row 5. A row added above them must also raise headRow.
  const sheet = {
    name: 'Format Nilai Rapor',
    headRow: 4,
    columns: gradeColumns,
    rows: [
      {
        values: [heading],
        span: 7,
        style: { ...centred, size: 12, bold: true, color: 'FFFFFFFF', fill: 'FF1E1B4B' },
      },
      { values: [period], span: 7, style: { ...centred, size: 10, italic: true, color: 'FFE2E8F0', fill: 'FF312E81' } },
      { values: [] },
      { values: gradeColumns.map(({ header }) => header), style: gradeHead, height: 24 },
      ...students.map(({ nis, nama }, place) => ({
        values: [place + 1, nis, nama, ...Array<null>(6).fill(null)],
        height: 20,
      })),
    ],
  }
  return createWorkbook([sheet])
}
