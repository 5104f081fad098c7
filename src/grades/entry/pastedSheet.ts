// Reads a grade sheet of any layout that was copied from a spreadsheet.
import { splitCells } from '@/core/delimited'
import type { SumatifSlot } from '@/grades/rules'
import { cleanExcelCell, cleanIdCell, cleanTextCell } from '@/students/compare/rules'

import type { EntryMode } from './sheetRows'

/** A field whose column the sheet lacks is absent; a blank score is null. */
export type PastedGradeRow = {
  rowNumber: number
  nis: string
  nisn: string
  nama: string
  rawCells: string[]
} & Partial<Record<SumatifSlot | 'nilai', number | null> & Record<'deskripsi_cp' | 'deskripsi', string>>

export const scoreFields = {
  SUMATIF_1: 'sumatif_1',
  SUMATIF_2: 'sumatif_2',
  SUMATIF_3: 'sumatif_3',
  SUMATIF_4: 'sumatif_4',
  SUMATIF_AKHIR: 'sumatif_akhir',
  NILAI: 'nilai',
} as const
const textFields = { DESKRIPSI_CP: 'deskripsi_cp', DESKRIPSI: 'deskripsi' } as const

export type GradeColumnType =
  | keyof typeof scoreFields
  | keyof typeof textFields
  | ('NO' | 'NISN' | 'NIS' | 'NAMA' | 'RATA2' | 'NILAI_RAPOR' | 'UNKNOWN')

type Column = { index: number; label: string; type: GradeColumnType }

export const isNumberCell = (cell: string) => /^[+-]?(\d+[.,]?\d*|[.,]\d+)$/.test(cell)

/** A number with more digits is a student's. */
export const isScoreCell = (cell: string) =>
  cell === '' || cell === '-' || (isNumberCell(cell) && Number.parseFloat(cell) < 1000)

/** A value outside the range stays as it is: the sheet marks it, and does not save it. */
export function parseGradeCell(text: string | null | undefined) {
  const cell = cleanExcelCell(text)
  return isNumberCell(cell) ? Math.round(Number(cell.replace(',', '.')) * 10) / 10 : null
}

/** Whether a cell holds the mean of these, as spreadsheets round it. */
export function isMean(cells: string[], mean?: string) {
  const scores = cells.flatMap((cell) => parseGradeCell(cell) ?? [])
  const exact = scores.reduce((sum, score) => sum + score, 0) / scores.length
  return !scores.length || [1, 10].some((part) => Math.round(exact * part) / part === parseGradeCell(mean))
}

/** Whether a column holds the mean of those before it, from the first score on. */
function isMeanColumn(lines: string[][], first: number, index: number) {
  const varied = lines.filter((cells) => new Set(cells.slice(first, index).filter(isScoreCell)).size > 1)
  return varied.length * 2 > lines.length && lines.every((cells) => isMean(cells.slice(first, index), cells[index]))
}

export const hasMean = (lines: string[][], first: number) =>
  lines[0]!.some((_, index) => isMeanColumn(lines, first, index))

const plain = (cell: string) =>
  cell
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, ' ')
    .trim()

/** Whole words, which digits may follow: "UH1" is a heading, the "uh" in "Muhammad" is none. */
const words = (list: string) => new RegExp(`\\b(${list})\\d*\\b`)
const slot = (number: number, pillar: string) =>
  new RegExp(`\\b((sumatif|sum|lingkup materi|lm|harian|uh|ph|tp|tugas) ?${number}|(${pillar})\\d*)\\b|^s${number}$`)

type Rule = [GradeColumnType, RegExp]

const identityRules: Rule[] = [
  ['NO', /^(no|nomor|num)$/],
  ['NISN', words('nisn')],
  ['NIS', /^nis\b|\bnis$|\binduk\b/],
  ['NAMA', words('nama|siswa|peserta')],
]

const gradeRules: Record<EntryMode, Rule[]> = {
  // The cadet programme grades its four pillars in the four slots.
  sumatif: [
    ['SUMATIF_1', slot(1, 'samapta|kesamaptaan|jasmani|fisik')],
    ['SUMATIF_2', slot(2, 'pbb|baris')],
    ['SUMATIF_3', slot(3, 'disiplin|kedisiplinan')],
    ['SUMATIF_4', slot(4, 'mental|karakter|spiritual')],
    ['RATA2', words('rata|rataan|avg|rerata|predikat')],
    ['SUMATIF_AKHIR', /\b(sum(atif)? akhir|[ap]?sa[st]|pas|pat|uas|ujian akhir)\d*\b|^sa$/],
    ['NILAI_RAPOR', words('raport?|final|nilai akhir')],
    ['DESKRIPSI_CP', words('cp|capaian|kompetensi|deskripsi|catatan')],
  ],
  kategori: [
    ['NILAI', words('nilai|skor|angka|point')],
    ['DESKRIPSI', words('deskripsi|catatan|keterangan')],
  ],
}

export const detectGradeColumnType = (header: string, mode: EntryMode = 'sumatif'): GradeColumnType =>
  [...identityRules, ...gradeRules[mode]].find(([, rule]) => rule.test(plain(header)))?.[0] ?? 'UNKNOWN'

const headerWords = words(
  'nama|nisn?|sumatif|sum|harian|uh|tugas|tp|nilai|capaian|cp|catatan|akhir|sas|asat|pas|no|nomor|siswa|taruna|samapta|pbb|disiplin|kedisiplinan|mental|predikat',
)

/** The line that names the columns, -1 for none. Above one that names the students, too, may stand the sheet's title. */
export function headingLine(lines: string[][]) {
  const hits = lines.map((cells) => cells.filter((cell) => headerWords.test(plain(cell))).length)
  const isPerson = (cell: string) => ['NIS', 'NISN', 'NAMA'].includes(detectGradeColumnType(cell))
  const named = lines.findIndex((cells, place) => hits[place]! > 1 && cells.some(isPerson))
  // "Budi, 80, Nilai baik" has one such word, too.
  const isTitled = hits[0]! > 1 || (hits[0] === 1 && !lines[0]!.some(isScoreCell))
  return named < 0 && isTitled ? 0 : named
}

const guessedScores: Record<EntryMode, [GradeColumnType, string][]> = {
  sumatif: [
    ['SUMATIF_1', 'Sumatif 1'],
    ['SUMATIF_2', 'Sumatif 2'],
    ['SUMATIF_3', 'Sumatif 3'],
    ['SUMATIF_4', 'Sumatif 4'],
    ['SUMATIF_AKHIR', 'Sumatif Akhir'],
  ],
  kategori: [['NILAI', 'Nilai']],
}

/** By each column's first filled cell: a score that the first student lacks must not shift everybody's. */
function guessColumns(lines: string[][], mode: EntryMode): Column[] {
  let [hasNis, nameAt, scores] = [false, -1, 0]
  function guess(cell: string, index: number): [GradeColumnType, string] | undefined {
    const number = Number.parseFloat(cell)
    const hasLetter = /\p{L}/u.test(cell)
    if (index === 0 && /^\d{1,3}$/.test(cell) && number <= 2) return ['NO', 'No']
    if (!hasNis && /^\d{6,16}$/.test(cell)) {
      hasNis = true
      return ['NIS', 'NIS']
    }
    if (nameAt < 0) {
      if (!hasLetter || cell.length < 3 || !Number.isNaN(number)) return undefined
      nameAt = index
      return ['NAMA', 'Nama Siswa']
    }
    if (lines.length > 1 && isMeanColumn(lines, nameAt + 1, index)) {
      scores = 4 // behind the mean of the formative ones stands the final one
      return ['RATA2', 'Rata-rata']
    }
    if (number >= 0 && number <= 100) return guessedScores[mode][scores++]
    if (!scores || !hasLetter) return undefined
    return mode === 'sumatif' ? ['DESKRIPSI_CP', 'Capaian Kompetensi'] : ['DESKRIPSI', 'Deskripsi Rapor']
  }
  return Array.from({ length: Math.max(0, ...lines.map(({ length }) => length)) }, (_, index) => {
    const [type = 'UNKNOWN', label = `Kolom ${index + 1}`] =
      guess(lines.find((cells) => cells[index])?.[index] ?? '', index) ?? []
    return { index, label, type }
  })
}

function readRow(rawCells: string[], rowNumber: number, columns: Column[]): PastedGradeRow {
  const columnOf = (wanted: string) => columns.find(({ type }) => type === wanted)
  const cell = (type: string) => rawCells[columnOf(type)?.index ?? -1]
  const read = <Value>(fields: Record<string, string>, clean: (cell: string | undefined) => Value) =>
    Object.fromEntries(
      Object.entries(fields).flatMap(([type, field]) => (columnOf(type) ? [[field, clean(cell(type))]] : [])),
    )
  return {
    rowNumber,
    rawCells,
    nis: cleanIdCell(cell('NIS')),
    nisn: cleanIdCell(cell('NISN')),
    nama: cleanTextCell(cell('NAMA')),
    ...read(scoreFields, parseGradeCell),
    ...read(textFields, cleanExcelCell),
  }
}

/** Spreadsheets put a cell with a line break in quotes. */
const unfolded = (text: string) =>
  text.replace(
    /(^|[\t\n])"((?:[^"]|"")*)"(?=[\t\r\n]|$)/g,
    (_, mark: string, cell: string) => mark + cell.replaceAll('""', '"').replace(/\s*\n\s*/g, ' '),
  )

export function parseGradeSheetPaste(text: string, mode: EntryMode = 'sumatif') {
  // Beside tabs or semicolons, commas are those of "85,5" and of sentences.
  const mark = ['\t', ';'].find((one) => text.includes(one)) ?? ','
  const lines = (mark === '\t' ? unfolded(text) : text)
    .split(/\r?\n/)
    .map((line) => line.trimEnd())
    .filter(Boolean)
    .map((line) => splitCells(line, mark).map(cleanExcelCell))
  const height = headingLine(lines) + 1
  const named = (label: string, index: number) => ({
    index,
    label: label || `Kolom ${index + 1}`,
    type: detectGradeColumnType(label, mode),
  })
  const columns = height ? lines[height - 1]!.map(named) : guessColumns(lines, mode)
  const rows = lines
    .map((cells, place) => readRow(cells, place + 1, columns))
    .slice(height)
    .filter((row) => row.rawCells.some(Boolean) && (row.nama || row.nis || 'sumatif_1' in row || 'nilai' in row))
  return { rows, headerDetected: height > 0, columns }
}
