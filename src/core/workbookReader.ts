// Reads uploaded workbooks for the client and for the practice school alike, so it imports nothing of either.

/** A date stands at midnight UTC, whatever the device's zone. */
export type SheetValue = string | number | boolean | Date | null

/** Counted from 0, with its last row and column. */
export type MergedCells = { startRow: number; startCol: number; endRow: number; endCol: number }

/** A sheet's rows as far as they are filled; row and cell keep the place they have in the file. */
export type Sheet = { name: string; rows: SheetValue[][]; merges: MergedCells[]; names: string[] }

/** Chooses among the sheets that can be seen. */
export type SheetChoice = (names: string[]) => string | undefined

/** Says in the user's words why a file is refused. */
export class UnreadableWorkbook extends Error {}

const mostRows = 20_000
const mostColumns = 256
/** Twice what the longest list takes that is read at all. */
const mostUnpackedBytes = 50_000_000

/**
 * Reads one sheet, the first that can be seen unless the caller picks another. Formulas, links and formatted texts come
 * as what they show.
 */
export async function readWorkbookSheet(bytes: Uint8Array, pick?: SheetChoice): Promise<Sheet> {
  const choose = (names: string[]) => pick?.(names) ?? names[0] ?? ''
  const isOldContainer = bytes[0] === 0xd0 && bytes[1] === 0xcf
  const sheet = await (isOldContainer ? readXls : readZipped)(bytes, choose).catch(explain)
  const rows = upToLast(
    sheet.rows.map((row) => upToLast(row, isFilled)),
    (row) => row.length > 0,
  )
  if (rows.length > mostRows) {
    throw new UnreadableWorkbook('Lembar ini berisi lebih dari 20.000 baris. Bagi menjadi beberapa berkas.')
  }
  return { ...sheet, rows }
}

function explain(error: unknown): never {
  if (error instanceof UnreadableWorkbook) throw error
  throw new UnreadableWorkbook(
    /password|encrypt/i.test(String(error))
      ? 'Berkas ini dikunci dengan kata sandi. Simpan ulang tanpa kata sandi, lalu coba lagi.'
      : 'Berkas ini tidak dapat dibaca sebagai lembar kerja Excel.',
    { cause: error },
  )
}

async function readZipped(bytes: Uint8Array, choose: (names: string[]) => string): Promise<Sheet> {
  const [{ formatValue, read }] = await Promise.all([import('hucre'), checkUnpackedSize(bytes)])
  const seen: string[] = []
  const directory = await read(bytes, {
    sheets: ({ name, hidden, veryHidden }) => {
      if (!hidden && !veryHidden) seen.push(name)
      return false
    },
  })
  // Not every format asks before it reads.
  const names = seen.length ? seen : directory.sheets.map((sheet) => sheet.name)
  const name = choose(names)
  // One formatted cell at the bottom of the sheet would else cost a million rows.
  const { sheets } = await read(bytes, { sheets: [name], range: `A1:IV${mostRows + 1}`, readStyles: true })
  const { rows = [], cells, merges = [] } = sheets.find((sheet) => sheet.name === name) ?? {}
  const valueAt = (value: SheetValue, row: number, column: number) => {
    if (typeof value !== 'number') return value
    const format = cells?.get(`${row},${column}`)?.style?.numFmt
    return numberAsMeant(value, format && formatValue(value, format))
  }
  return { name, names, merges, rows: withoutHoles(rows, valueAt) }
}

/** Of the format of before 2007, hucre tells neither which sheets are hidden nor how numbers are shown. */
async function readXls(bytes: Uint8Array, choose: (names: string[]) => string): Promise<Sheet> {
  const { read } = await import('@e965/xlsx')
  const book = read(bytes, { type: 'array', dense: true, cellDates: true, UTC: true, sheetRows: mostRows + 1 })
  const names = book.SheetNames.filter((_, place) => !book.Workbook?.Sheets?.[place]?.Hidden)
  const name = choose(names)
  const rows = withoutHoles(book.Sheets[name]?.['!data'] ?? [], ({ t: type, v: value = null, w: shown }) => {
    if (type === 'e') return shown ?? null
    return typeof value === 'number' ? numberAsMeant(value, shown) : value
  })
  const merges = book.Sheets[name]?.['!merges'] ?? []
  return {
    name,
    names,
    merges: merges.map(({ s: start, e: end }) => ({
      startRow: start.r,
      startCol: start.c,
      endRow: end.r,
      endCol: end.c,
    })),
    rows,
  }
}

/** Goes by the archive's directory: hucre stops unpacking a part at the size that it declares, unless that is none. */
async function checkUnpackedSize(bytes: Uint8Array) {
  const { unzipSync } = await import('fflate')
  let total = 0
  unzipSync(bytes, {
    filter: ({ name, compression, size, originalSize }) => {
      const isEmpty = !compression || name.endsWith('/') || (size > 0 && size <= 8)
      total += (size && originalSize) || (isEmpty ? 0 : Infinity)
      return false
    },
  })
  if (total > mostUnpackedBytes) {
    throw new UnreadableWorkbook('Isi berkas ini terlalu besar untuk dibaca. Salin datanya ke berkas baru.')
  }
}

/** A blank row or cell may be missing from its array, where `map` would pass over it. */
const withoutHoles = <Cell>(rows: Cell[][], valueOf: (cell: Cell, row: number, column: number) => SheetValue) =>
  Array.from(rows, (cells: Cell[] | undefined, row) =>
    Array.from(cells?.slice(0, mostColumns) ?? [], (cell: Cell | undefined, column) =>
      cell === undefined ? null : valueOf(cell, row, column),
    ),
  )

/**
 * A number that is shown with leading zeros is an identifier, and comes as that text. Spreadsheets keep 15 digits: a
 * longer number that may have lost some comes as `1.98501012010011E+17`, which nobody takes for a NIP.
 */
function numberAsMeant(value: number, shown: string | undefined) {
  const isCut = Math.abs(value) >= 1e15 && (!Number.isSafeInteger(value) || value % 10 === 0)
  if (isCut) return value.toExponential(14).toUpperCase()
  return Number.isInteger(value) && shown && /^0\d[\d -]*$/.test(shown) ? shown : value
}

/** Why a row must be refused, if one of its cells, named by their headings, holds a number that has lost digits. */
export function roundedNumberIn(cells: Record<string, SheetValue | undefined>): string | undefined {
  const [heading] =
    Object.entries(cells).find(([, value]) => typeof value === 'string' && /^\d([.,]\d+)?E\+\d\d$/i.test(value)) ?? []
  return (
    heading &&
    `Angka di kolom "${heading}" telah dibulatkan oleh Excel. Ubah format kolom menjadi Teks, lalu ketik ulang angkanya.`
  )
}

export const isFilled = (value: SheetValue) => value !== null && value !== ''

const upToLast = <Item>(items: Item[], counts: (item: Item) => boolean) =>
  items.slice(0, items.findLastIndex(counts) + 1)

/** What a cell says as text: a date as `2009-12-05`, a time as `07:30`, long numbers digit by digit. */
export function sheetText(value: SheetValue | undefined): string {
  if (!(value instanceof Date)) return String(value ?? '').trim()
  // Times without a date stand on the last day before the calendar of spreadsheets begins.
  return value.getUTCFullYear() < 1900 ? value.toISOString().slice(11, 16) : value.toISOString().slice(0, 10)
}
