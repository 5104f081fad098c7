/*
 * Turns text pasted from a spreadsheet into rows of three cleaned fields, with facts on how the
 * paste was read. The first ten filled lines settle the delimiter, and the first of them is tried
 * as a header. Only when it is none does the caller's column order apply, moved one column to the
 * right if a running number leads. The layout found either way picks the cells of the remaining
 * lines, and rows left with none of the three fields are dropped but counted.
 */
import { splitCells } from '@/core/delimited'

import { cleanExcelCell, cleanIdCell, cleanTextCell } from './cells'

type Field = 'nis' | 'nisn' | 'nama'

const orders = {
  NIS_NISN_NAMA: ['nis', 'nisn', 'nama'],
  NISN_NIS_NAMA: ['nisn', 'nis', 'nama'],
  NAMA_NISN_NIS: ['nama', 'nisn', 'nis'],
} satisfies Record<string, Field[]>

/** How the three fields stand in a paste without a header. */
export type ColumnOrder = keyof typeof orders

export const COLUMN_ORDER_OPTIONS = Object.entries(orders).map(([value, fields]) => ({
  value: value as ColumnOrder,
  label: fields.join(' → ').toUpperCase(),
}))

export type ParsedSiswaRow = Record<Field, string> & {
  /** Counted from 1, blank lines included. */
  rowNumber: number
  rawCells: string[]
}

export type ParsedSiswaPaste = {
  rows: ParsedSiswaRow[]
  delimiter: 'TAB' | 'SEMICOLON' | 'COMMA'
  headerDetected: boolean
  /**
   * Set only from a header whose columns stand in one of the known orders. Without a header it
   * stays absent, even though an order was assumed.
   */
  detectedOrder?: ColumnOrder
  /** The first column was a running number. */
  skippedNoColumn: boolean
  skippedEmptyRows: number
}

/** How many lines tell the delimiter and a running number. */
const SAMPLE = 10

function delimiterOf(sample: string): ParsedSiswaPaste['delimiter'] {
  // Splitting yields one piece more than there are marks: 'a;b;c' gives 3 pieces, so 2.
  const count = (mark: string) => sample.split(mark).length - 1
  if (count('\t')) return 'TAB'
  // A single tab has already won by now, as commas also occur within names. Semicolons win a tie
  // with commas, and a text with no mark at all becomes one TAB column.
  if (count(';') && count(';') >= count(',')) return 'SEMICOLON'
  return count(',') ? 'COMMA' : 'TAB'
}

const splitLine = (line: string, delimiter: ParsedSiswaPaste['delimiter']) =>
  splitCells(line, delimiter === 'TAB' ? '\t' : delimiter === 'COMMA' ? ',' : ';').map((cell) => cell.trim())

/** In which column each field stands; -1 where there is none. */
type Layout = Pick<ParsedSiswaPaste, 'detectedOrder' | 'skippedNoColumn'> & { columns: Record<Field, number> }

function readHeader(cells: string[]): Layout | undefined {
  const titles = cells.map((cell) => cleanExcelCell(cell).toLowerCase())
  const columns = {
    nisn: titles.findIndex((title) => title.includes('nisn')),
    nis: titles.findIndex((title) => /nis|nipd/.test(title) && !/nisn|jenis/.test(title)),
    nama: titles.findIndex((title) => title.includes('nama')),
  }
  // One known title is not enough: a student called Purnama contains 'nama' and would turn a data
  // line into a header.
  if (Object.values(columns).filter((column) => column >= 0).length < 2) return undefined
  // An order fits when its columns rise strictly from left to right. A missing field stands at -1,
  // which is never above what precedes it, so a header with two fields names no order.
  const standsSo = ({ value }: { value: ColumnOrder }) =>
    orders[value].map((field) => columns[field]).every((column, i, all) => column > (all[i - 1] ?? -1))
  return {
    columns,
    detectedOrder: COLUMN_ORDER_OPTIONS.find(standsSo)?.value,
    skippedNoColumn: ['no', 'no.', '#', 'urut'].includes(titles[0] ?? ''),
  }
}

function assumeLayout(sample: string[][], order: ColumnOrder): Layout {
  // Any sampled line with fewer than four cells keeps the first column as data. If '1.', '11',
  // '22', 'Adi' is numbered, the default order puts nis at 1, nisn at 2 and nama at 3.
  const isNumbered = sample.every((cells) => cells.length >= 4 && /^\d{1,3}\.?$/.test(cleanExcelCell(cells[0])))
  const place = (field: Field) => (orders[order] as Field[]).indexOf(field) + Number(isNumbered)
  return { columns: { nis: place('nis'), nisn: place('nisn'), nama: place('nama') }, skippedNoColumn: isNumbered }
}

/** Reads a class list as any spreadsheet copies it. A header row wins over the order asked for. */
export function parsePastedSiswaRows(text: string, order: ColumnOrder = 'NIS_NISN_NAMA'): ParsedSiswaPaste {
  const all = text.split(/\r\n|\n|\r/).map((line, i) => ({ line, rowNumber: i + 1 }))
  const filled = all.filter(({ line }) => line.trim())
  if (!filled.length) {
    return { rows: [], delimiter: 'TAB', headerDetected: false, skippedNoColumn: false, skippedEmptyRows: all.length }
  }
  const sample = filled.slice(0, SAMPLE).map(({ line }) => line)
  const delimiter = delimiterOf(sample.join('\n'))
  const sampleCells = sample.map((line) => splitLine(line, delimiter))
  const header = readHeader(sampleCells[0]!)
  const { columns, ...layout } = header ?? assumeLayout(sampleCells, order)
  const rows = filled
    .slice(header ? 1 : 0)
    .map(({ line, rowNumber }) => {
      const rawCells = splitLine(line, delimiter)
      const [nisn, nis] = [cleanIdCell(rawCells[columns.nisn]), cleanIdCell(rawCells[columns.nis])]
      return { rowNumber, nisn, nis, nama: cleanTextCell(rawCells[columns.nama]), rawCells }
    })
    .filter(({ nisn, nis, nama }) => nisn || nis || nama)
  // Covers blank lines and rows that came out empty after cleaning. Four lines with a header, a
  // blank, one student and '2;-;;' give 4 - 1 - 1 = 2.
  const skippedEmptyRows = all.length - rows.length - (header ? 1 : 0)
  return { rows, delimiter, headerDetected: !!header, ...layout, skippedEmptyRows }
}
