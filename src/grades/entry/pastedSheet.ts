// Reads a grade sheet of any layout that was copied from a spreadsheet.
import { splitCells } from '@/core/delimited'
import { formativeMean, type SumatifSlot } from '@/grades/rules'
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

const scoreFields = {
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

const delimiters = { TAB: '\t', SEMICOLON: ';', COMMA: ',' }
type Delimiter = keyof typeof delimiters

export function detectSheetDelimiter(lines: string[]): Delimiter {
  const first = lines.slice(0, 10).join('')
  // Beside semicolons, the comma in "85,5" parts nothing.
  const text = first.includes(';') ? first.replace(/(\d),(?=\d)/g, '$1') : first
  const [tabs = 0, semicolons = 0, commas = 0] = Object.values(delimiters).map((mark) => text.split(mark).length - 1)
  if (tabs > 0 && tabs >= semicolons && tabs >= commas) return 'TAB'
  return semicolons > commas ? 'SEMICOLON' : 'COMMA'
}

/** What a spreadsheet shows for a mean of nothing, or for whom it has not found. */
export const isErrorCell = (cell: string) => /^(#[A-Z/0]+[!?]?|Err:\d+)$/.test(cell)

export const splitSheetLine = (line: string, delimiter: Delimiter) =>
  splitCells(line, delimiters[delimiter]).map((cell) => (isErrorCell(cell) ? '' : cleanExcelCell(cell)))

export const isNumberCell = (cell: string) => /^[+-]?(\d+[.,]?\d*|[.,]\d+)$/.test(cell)

/** What some lists call a score behind it: "B", "SB" or "TT". It is no description. */
export const isPredicateCell = (cell: string) => /^[a-z]{1,2}[+-]?$/i.test(cell)

/** A value outside the range stays as it is: the sheet marks it, and does not save it. */
export function parseGradeCell(text: string | null | undefined) {
  const cell = cleanExcelCell(text)
  return isNumberCell(cell) ? Math.round(Number(cell.replace(',', '.')) * 10) / 10 : null
}

const plain = (cell: string) =>
  cell
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, ' ')
    .trim()

/** Whole words, which digits may follow: "UH1" is a heading, the "uh" in "Muhammad" is none. */
const words = (list: string) => new RegExp(`\\b(${list})\\d*\\b`)
const slot = (number: number, pillar: string) =>
  new RegExp(
    `\\b((sumatif|sum|uh|ph|(ulangan|ujian|penilaian|nilai) harian|tp|tugas|nilai|bab|lm|(lingkup )?materi) ?${number}|(${pillar})\\d*)\\b|^s ?${number}$`,
  )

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
    ['SUMATIF_AKHIR', /\b(sum(atif)? akhir|p?sas|asas|asat|pas|uas|pat|(ujian|penilaian) akhir)\d*\b|^sa$/],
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
  'nama|nisn?|sumatif|sum|uh|tugas|tp|nilai|skor|capaian|cp|akhir|sas|asat|pas|no|nomor|siswa|taruna|samapta|pbb|disiplin|kedisiplinan|mental|predikat|a?[ps]ts|uts|kuis|formatif',
)

/** Alone in their cells: within a competence text such words are none of a heading. */
const slotHeading = /^((lingkup )?materi|lm|ph|(ulangan|ujian|penilaian) harian) ?\d$/

const headerWordsIn = (cells: string[]) =>
  cells.map(plain).filter((cell) => headerWords.test(cell) || slotHeading.test(cell)).length

export function isHeaderLine(cells: string[]) {
  const hits = headerWordsIn(cells)
  // "Budi, 80, Nilai baik" has one such word, too.
  return hits >= 2 || (hits === 1 && cells.length <= 3 && !cells.some(isNumberCell))
}

const identity = new Set<GradeColumnType>(['NO', 'NIS', 'NISN', 'NAMA'])

/** How many lines a title, the subject and the pass mark take above a table. They fill few cells. */
function titleHeight(lines: string[][], isHeading: (cells: string[]) => boolean) {
  const isWide = (cells: string[]) => cells.filter(Boolean).length > 3
  // "No, Nama, Nilai" is no wider than a title.
  const isNarrowHeading = (cells: string[]) =>
    !cells.some(isNumberCell) && headerWordsIn(cells) >= 2 && isHeading(cells)
  const first = lines.findIndex((cells) => isWide(cells) || isNarrowHeading(cells))
  // The subject and the class may stand side by side, and be as wide as a table.
  const isWideHeading = (cells: string[]) => isWide(cells) && !cells.some(isNumberCell) && isHeading(cells)
  const table = lines[first] && isHeading(lines[first]) ? first : lines.findIndex(isWideHeading)
  // A pass mark and a semester are numbers, too, but above these would be scores.
  const numbers = lines.slice(0, table).filter((cells) => cells.some(isNumberCell)).length
  if (table < 1 || numbers > 3) return 0
  // The line above may hold groups of columns, unless it says something like "Kelas : X AKL 1".
  const isFact = lines[table - 1]!.some((cell) => isNumberCell(cell) || cell.startsWith(':'))
  return !isWide(lines[table]!) || isFact ? table : table - 1
}

/**
 * The heading with which a block begins, and how many lines it takes. A title may stand above it, or groups of columns:
 * "Sumatif" over "1", "2" and "3" names them "Sumatif 1" and so on.
 */
export function headingOf(lines: string[][], mode?: EntryMode, isHeading = isHeaderLine) {
  const typeOf = (cell: string) => detectGradeColumnType(cell, mode)
  const start = titleHeight(lines, isHeading)
  let heading: string[] = []
  let height = start
  for (const cells of lines.slice(start)) {
    const isAbove = !cells.some(isNumberCell) && !!lines[height + 1] && isHeading(lines[height + 1]!)
    const places = heading.flatMap((cell, index) => (identity.has(typeOf(cell)) ? index : []))
    // Whoever has neither number nor name is no student.
    const isBelow = places.length > 0 && places.every((index) => !cells[index]) && cells.some(Boolean)
    if (!isHeading(cells) && !isAbove && !isBelow) break
    heading = height > start ? joined(heading, cells, typeOf) : cells
    height += 1
  }
  return { heading, height: heading.length ? height : 0 }
}

function joined(groups: string[], cells: string[], typeOf: (cell: string) => GradeColumnType) {
  let group = ''
  return Array.from({ length: Math.max(groups.length, cells.length) }, (_, index) => {
    const cell = cells[index] ?? ''
    // What stands over numbers and names is a title.
    group = identity.has(typeOf(cell)) ? '' : groups[index] || group
    if (!cell) return groups[index] ?? ''
    return typeOf(cell) === 'UNKNOWN' ? `${group} ${cell}`.trim() : cell
  })
}

/** Whoever copies only the scores copies their mean, too: it stands behind the first four. */
export function hasMeans(lines: string[][], before: number) {
  // Seven scores are the whole sheet's, also where the means have not followed a correction.
  if (lines.some((cells) => isNumberCell(cells[before + 6] ?? ''))) return true
  const graded = lines.flatMap((cells) => {
    const [sumatif_1, sumatif_2, sumatif_3, sumatif_4, next] = cells.slice(before).map(parseGradeCell)
    const mean = formativeMean({ sumatif_1, sumatif_2, sumatif_3, sumatif_4 })
    if (mean === null) return []
    const scores = [sumatif_1, sumatif_2, sumatif_3, sumatif_4].filter((score) => typeof score === 'number')
    return { isMean: Math.abs((next ?? 0) - mean) <= 0.5, isTelling: new Set(scores).size > 1 }
  })
  // Where all scores are alike, the fifth may well be a final summative, unless more stands behind it.
  const hasMore = lines.some((cells) => cells.slice(before + 5).some(isNumberCell))
  const isCertain = hasMore ? graded.length > 0 : graded.filter(({ isTelling }) => isTelling).length > 2
  return isCertain && graded.every(({ isMean }) => isMean)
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

/** With what the sheet works out, as its own copy has it. */
const scoresAndMeans: typeof guessedScores.sumatif = [
  ...guessedScores.sumatif.slice(0, 4),
  ['RATA2', 'Rata-rata'],
  ...guessedScores.sumatif.slice(4),
  ['NILAI_RAPOR', 'Nilai Rapor'],
]

/** By each column's first filled cell: a score that the first student lacks must not shift everybody's. */
function guessColumns(lines: string[][], mode: EntryMode): Column[] {
  let [hasNis, hasName, scores] = [false, false, 0]
  let expected = guessedScores[mode]
  function guess(cell: string, index: number): [GradeColumnType, string] | undefined {
    const number = Number.parseFloat(cell)
    const hasLetter = /\p{L}/u.test(cell)
    if (index === 0 && /^\d{1,3}$/.test(cell) && number <= 2) return ['NO', 'No']
    if (!hasNis && /^\d{6,16}$/.test(cell)) {
      hasNis = true
      return ['NIS', 'NIS']
    }
    if (!hasName) {
      // A class stands beside many of its students.
      const isVaried = new Set(lines.map((cells) => cells[index])).size * 2 > lines.length
      hasName = hasLetter && cell.length >= 3 && Number.isNaN(number) && isVaried
      return hasName ? ['NAMA', 'Nama Siswa'] : undefined
    }
    // A test that nobody has written yet keeps its place.
    if ((number >= 0 && number <= 100) || (scores && !cell)) {
      if (!scores && mode === 'sumatif' && hasMeans(lines, index)) expected = scoresAndMeans
      return expected[scores++]
    }
    if (!scores || !hasLetter || isPredicateCell(cell)) return undefined
    return mode === 'sumatif' ? ['DESKRIPSI_CP', 'Capaian Kompetensi'] : ['DESKRIPSI', 'Deskripsi Rapor']
  }
  return Array.from({ length: Math.max(...lines.map(({ length }) => length)) }, (_, index) => {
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

/**
 * "Tugas 1" and "UH 1" cannot both fill the first slot. The first that holds anything does: of a final summative with and
 * without a test most fill in one.
 */
export function isFirstOfType(types: GradeColumnType[], index: number, lines: string[][]) {
  const same = types.flatMap((type, place) => (type === types[index] ? place : []))
  return index === (same.find((place) => lines.some((cells) => cells[place])) ?? same[0])
}

/** Spreadsheets put a cell with a line break in quotes. */
const unfolded = (text: string) =>
  text.replace(
    /(^|[\t\n])"((?:[^"]|"")*)"(?=[\t\r\n]|$)/g,
    (_, mark: string, cell: string) => mark + cell.replaceAll('""', '"').replace(/\s*\n\s*/g, ' '),
  )

export function parseGradeSheetPaste(pasted: string, mode: EntryMode = 'sumatif') {
  const text = pasted.includes('\t') ? unfolded(pasted) : pasted
  const all = text.trim() ? text.split(/\r?\n/).map((line) => line.trimEnd()) : []
  const delimiter = all.length ? detectSheetDelimiter(all) : 'TAB'
  const lines = all.filter(Boolean).map((line) => splitSheetLine(line, delimiter))
  const { heading, height } = headingOf(lines, mode)
  const headerDetected = height > 0
  const named = (label: string, index: number) => ({
    index,
    label: label || `Kolom ${index + 1}`,
    type: detectGradeColumnType(label, mode),
  })
  const headed = heading.map(named)
  const types = headed.map(({ type }) => type)
  const onlyFirst = (column: Column): Column =>
    isFirstOfType(types, column.index, lines.slice(height)) ? column : { ...column, type: 'UNKNOWN' }
  const columns = headerDetected ? headed.map(onlyFirst) : lines.length ? guessColumns(lines, mode) : []
  const rows = lines
    .map((cells, place) => readRow(cells, place + 1, columns))
    .slice(height)
    .filter((row) => row.rawCells.some(Boolean) && (row.nama || row.nis || 'sumatif_1' in row || 'nilai' in row))
  return { rows, headerDetected, columns, delimiter, skippedEmptyRows: all.length - lines.length }
}
