// Reads a grade sheet of any layout that was copied from a spreadsheet.
import { splitCells } from '@/core/delimited'
import type { SumatifSlot } from '@/grades/rules'
import { cleanExcelCell, cleanIdCell, cleanTextCell } from '@/students/compare/rules'

import { isErrorCell, parseGradeCell, scoreOfMaximum } from './pastedCells'
import { columnsOf, headingOf, type Column, type Person } from './pastedColumns'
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

const delimiters = { TAB: '\t', SEMICOLON: ';', COMMA: ',' }
type Delimiter = keyof typeof delimiters

export function detectSheetDelimiter(lines: string[]): Delimiter {
  const first = lines.slice(0, 10).join('')
  // Beside tabs or semicolons, the commas of "85,5" and of a sentence part nothing.
  const inside = first.includes('\t') ? /[,;] |(\d),(?=\d)/g : /, |(\d),(?=\d)/g
  const text = /[\t;]/.test(first) ? first.replace(inside, '$1') : first
  const [tabs = 0, semicolons = 0, commas = 0] = Object.values(delimiters).map((mark) => text.split(mark).length - 1)
  if (tabs > 0 && tabs >= semicolons && tabs >= commas) return 'TAB'
  return semicolons > commas ? 'SEMICOLON' : 'COMMA'
}

export const splitSheetLine = (line: string, delimiter: Delimiter) =>
  splitCells(line, delimiters[delimiter]).map((cell) => (isErrorCell(cell) ? '' : scoreOfMaximum(cleanExcelCell(cell))))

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

/** `students` are those of the sheet that it is compared with: they tell where numbers and names stand. */
export function parseGradeSheetPaste(pasted: string, mode: EntryMode = 'sumatif', students: Person[] = []) {
  const text = pasted.includes('\t') ? unfolded(pasted) : pasted
  const all = text.trim() ? text.split(/\r?\n/).map((line) => line.trimEnd()) : []
  const delimiter = all.length ? detectSheetDelimiter(all) : 'TAB'
  const lines = all.filter(Boolean).map((line) => splitSheetLine(line, delimiter))
  const known = { layout: mode, students, hasNames: true }
  const { heading, height } = headingOf(lines, known)
  const columns = columnsOf(heading, lines.slice(height), known, false)
  const rows = lines
    .map((cells, place) => readRow(cells, place + 1, columns))
    .slice(height)
    .filter((row) => row.rawCells.some(Boolean) && (row.nama || row.nis || 'sumatif_1' in row || 'nilai' in row))
  return { rows, headerDetected: height > 0, columns, delimiter, skippedEmptyRows: all.length - lines.length }
}
