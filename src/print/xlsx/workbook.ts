import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate'
import { writeXlsx, type Cell } from 'hucre/xlsx'

import type { SheetValue } from '@/core/sheets'

/** Alpha, red, green and blue: `FF0F172A`. */
type Argb = string

export type CellStyle = {
  font?: string
  /** In points. */
  size?: number
  bold?: boolean
  italic?: boolean
  color?: Argb
  fill?: Argb
  align?: 'left' | 'center' | 'right'
  isMiddle?: boolean
  borders?: Partial<
    Record<'top' | 'right' | 'bottom' | 'left', { color: Argb; isMedium?: boolean; isDouble?: boolean }>
  >
  /** Whatever is typed here stays text, with its leading zeros. */
  isText?: boolean
  /** How a number is shown: `"Rp"#,##0`. */
  numberFormat?: string
  /** Long texts go on in the next line instead of disappearing behind the next cell. */
  isWrapped?: boolean
}

export type WorkbookRow = {
  values: SheetValue[]
  /** One for all cells of the row, or one for each; otherwise they look as their columns say. */
  style?: CellStyle | CellStyle[]
  /** In points. */
  height?: number
  /** Over how many columns the first cell reaches. */
  span?: number
}

export type WorkbookSheet = {
  name: string
  isHidden?: boolean
  columns: {
    /** In characters. */
    width?: number
    style?: CellStyle
  }[]
  rows: WorkbookRow[]
  /** Stay in view while the rest scrolls. */
  frozenRows?: number
  /** Counted from 1; stands above the columns on every page that is printed. */
  headRow?: number
  /** Further merged cells, counted from 0. */
  merges?: { startRow: number; endRow: number; startCol: number; endCol: number }[]
  /** Cells that take only what is listed elsewhere in the workbook, or nothing. */
  choices?: { range: string; from: string }[]
}

/** In characters: wider lists are printed across the paper, all of them as wide as a page. */
const widestUpright = 110

/** Writes a workbook. Texts stay texts: what looks like a formula is never one. */
export async function buildWorkbook(sheets: WorkbookSheet[]): Promise<Uint8Array<ArrayBuffer>> {
  const file = await writeXlsx({
    sheets: sheets.map(({ name, isHidden, columns, rows, frozenRows, headRow, choices = [], merges = [] }) => ({
      name,
      hidden: isHidden,
      columns: columns.map(({ width, style }) => ({ width, style: style && libraryStyle(style) })),
      rows: rows.map(({ values }) => values),
      cells: new Map(rows.flatMap((row, place) => specialCells(row, place, columns))),
      rowDefs: new Map(rows.flatMap(({ height }, row) => (height ? [[row, { height }]] : []))),
      // Excel repairs files in which a single cell is merged.
      merges: rows
        .map(({ span = 1 }, row) => ({ startRow: row, endRow: row, startCol: 0, endCol: span - 1 }))
        .concat(merges)
        .filter(({ startRow, endRow, startCol, endCol }) => endRow > startRow || endCol > startCol),
      freezePane: frozenRows ? { rows: frozenRows } : undefined,
      pageSetup: {
        paperSize: 'a4',
        orientation: columns.reduce((sum, { width = 9 }) => sum + width, 0) > widestUpright ? 'landscape' : 'portrait',
        fitToPage: true,
        fitToWidth: 1,
        fitToHeight: 0,
        printTitlesRow: headRow ? `$${headRow}:$${headRow}` : undefined,
      },
      headerFooter: { oddFooter: '&CHalaman &P dari &N' },
      dataValidations: choices.map(({ range, from }) => ({
        type: 'list',
        range,
        formula1: from,
        allowBlank: true,
        showErrorMessage: true,
        errorTitle: 'Data Tidak Valid',
        errorMessage: 'Silahkan pilih data dari daftar yang tersedia.',
      })),
    })),
  })
  return formatColumns(file, sheets)
}

/** What a row's values and columns don't tell. Most rows have nothing of it, which keeps long lists quick. */
function specialCells({ values, style }: WorkbookRow, row: number, columns: WorkbookSheet['columns']) {
  return values.flatMap((value, column): [string, Partial<Cell>][] => {
    // The library would write "#REF!" as an error; formatted texts it leaves alone.
    const richText = typeof value === 'string' && value.startsWith('#') ? [{ text: value }] : undefined
    if (!style && !richText) return []
    const own = (Array.isArray(style) ? style[column] : style) ?? columns[column]?.style
    return [[`${row},${column}`, { value, richText, style: own && libraryStyle(own) }]]
  })
}

const libraryStyle = ({
  font = 'Calibri',
  size = 11,
  bold,
  italic,
  color,
  fill,
  align,
  isMiddle,
  borders,
  isText,
  numberFormat,
  isWrapped,
}: CellStyle) => ({
  font: { name: font, size, bold, italic, color: color ? rgb(color) : undefined },
  fill: fill ? { type: 'pattern' as const, pattern: 'solid' as const, fgColor: rgb(fill) } : undefined,
  alignment: { horizontal: align, vertical: isMiddle ? ('center' as const) : undefined, wrapText: isWrapped },
  border: Object.fromEntries(
    Object.entries(borders ?? {}).map(([side, line]) => [
      side,
      {
        style: line.isDouble ? ('double' as const) : line.isMedium ? ('medium' as const) : ('thin' as const),
        color: rgb(line.color),
      },
    ]),
  ),
  numFmt: isText ? '@' : numberFormat,
})

const rgb = (argb: Argb) => ({ rgb: argb.slice(2) })

/**
 * The library formats cells but no whole columns. Without that, lists longer than the prepared rows would lose the
 * leading zeros of their numbers.
 */
function formatColumns(file: Uint8Array, sheets: WorkbookSheet[]) {
  if (!sheets.some(({ columns }) => columns.some(({ style }) => style?.isText))) return new Uint8Array(file)
  const parts = unzipSync(file)
  const edit = (path: string, change: (xml: string) => string) => {
    parts[path] = strToU8(change(strFromU8(parts[path]!)))
  }
  let textStyle = ''
  edit('xl/styles.xml', (xml) =>
    xml.replace(/<cellXfs count="(\d+)">(.*?)<\/cellXfs>/s, (_, count: string, formats: string) => {
      textStyle = count
      const text = '<xf numFmtId="49" fontId="0" fillId="0" borderId="0" xfId="0" applyNumberFormat="1"/>'
      return `<cellXfs count="${Number(count) + 1}">${formats}${text}</cellXfs>`
    }),
  )
  sheets.forEach(({ columns }, index) => {
    edit(`xl/worksheets/sheet${index + 1}.xml`, (xml) =>
      xml.replace(/<col min="(\d+)"/g, (start, column: string) =>
        columns[Number(column) - 1]?.style?.isText ? `${start} style="${textStyle}"` : start,
      ),
    )
  })
  return zipSync(parts, { level: 6 })
}
