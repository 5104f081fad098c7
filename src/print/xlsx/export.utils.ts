import { Failure } from '@/core/request'
import type { SheetValue } from '@/core/sheets'

import { saveWorkbook } from './saveWorkbook'
import type { CellStyle, WorkbookRow, WorkbookSheet } from './workbook'

export type ExportColumn<Row> = {
  header: string
  accessor: (row: Row) => SheetValue | undefined
  /** In characters. */
  width?: number
  /** In import templates: the column must be filled. */
  required?: boolean
  /** What is typed into it stays text, so that 001 does not become 1. */
  isText?: boolean
}

const black = { color: 'FF000000' }
const plain: CellStyle = { font: 'Arial', size: 11, borders: { top: black, right: black, bottom: black, left: black } }
const body: CellStyle = { ...plain, isMiddle: true, isWrapped: true }
const head: CellStyle = { ...body, bold: true, color: 'FFFFFFFF', fill: 'FF0F172A', align: 'center' }
const requiredHead: CellStyle = { ...head, color: 'FF000000', fill: 'FFFFD700' }
const example: CellStyle = { ...body, italic: true, color: 'FF64748B' }
const title: CellStyle = { font: 'Arial', size: 14, bold: true, align: 'center', isMiddle: true }
const instructions: CellStyle = {
  font: 'Arial',
  size: 10,
  italic: true,
  color: 'FF1D4ED8',
  fill: 'FFEFF6FF',
  align: 'left',
  isMiddle: true,
}

/** Saves a list as a spreadsheet with one sheet. An empty list throws at once, before anything is written. */
export function exportToExcel<Row>(
  rows: Row[] | null | undefined,
  columns: ExportColumn<Row>[],
  fileName: string,
  heading?: string,
): Promise<void> {
  if (!rows?.length) throw new Failure('Tidak ada data untuk diekspor')
  const above = heading ? { text: heading, style: title } : undefined
  return saveWorkbook([list('Laporan', columns, rows, body, head, above)], `${fileName}.xlsx`)
}

/** Saves an empty form for an import, with a few example rows. */
export function downloadImportTemplate<Row>(
  columns: ExportColumn<Row>[],
  examples: Row[],
  fileName: string,
  instruction?: string,
): Promise<void> {
  const heads = columns.map(({ required }) => (required ? requiredHead : head))
  const above = instruction ? { text: `PETUNJUK: ${instruction}`, style: instructions } : undefined
  return saveWorkbook([list('Template_Impor', columns, examples, example, heads, above)], `${fileName}.xlsx`)
}

function list<Row>(
  name: string,
  columns: ExportColumn<Row>[],
  rows: Row[],
  rowStyle: CellStyle,
  headStyle: CellStyle | CellStyle[],
  above?: { text: string; style: CellStyle },
): WorkbookSheet {
  const top: WorkbookRow[] = above
    ? [{ values: [above.text], style: above.style, span: columns.length }, { values: [] }]
    : []
  const cells = rows.map((row) => columns.map(({ accessor }) => accessor(row) ?? ''))
  const widthOf = ({ header, width = Math.max(15, (header || '').length + 2) }: ExportColumn<Row>, column: number) =>
    cells.reduce((most, row) => Math.max(most, Math.min(widest, lengthOf(row[column]!))), width)
  return {
    name,
    headRow: top.length + 1,
    columns: columns.map((column, place) => ({
      width: widthOf(column, place),
      style: column.isText ? { ...rowStyle, isText: true } : rowStyle,
    })),
    rows: [
      ...top,
      { values: columns.map(({ header }) => header), style: headStyle },
      ...cells.map((values) => ({ values, height: heightFor(values) })),
    ],
  }
}

/** A column is as wide as its longest text, within reason: half a staff number is worse than none. */
const widest = 70

/** Measured in digits of a narrower font, as columns are. */
const lengthOf = (value: SheetValue) => {
  const text = String(value)
  return Math.ceil(text.length + text.replace(/[^A-Z\d]/g, '').length * 0.3 + 1)
}

/** Excel fits a row to its wrapped texts by itself; LibreOffice would write them over each other. */
function heightFor(values: SheetValue[]) {
  const lines = Math.ceil(Math.max(...values.map(lengthOf)) / widest)
  return lines > 1 ? lines * 14.5 : undefined
}
