import { Failure } from './request'

/** A date stands at midnight UTC, whatever the device's zone. */
export type SheetValue = string | number | boolean | Date | null

/** A sheet's rows as far as they are filled; row and cell keep the place they have in the file. */
export type Sheet = { name: string; rows: SheetValue[][]; names: string[] }

const mostRows = 20_000

/**
 * Reads one sheet of an uploaded workbook, the first that can be seen unless the caller picks another. Formulas, links
 * and formatted texts come as what they show.
 */
export async function readSheet(
  file: Blob,
  pick: (names: string[]) => string | undefined = ([first]) => first,
): Promise<Sheet> {
  const { EncryptedFileError, read } = await import('hucre')
  const bytes = new Uint8Array(await file.arrayBuffer())
  const seen: string[] = []
  try {
    const directory = await read(bytes, {
      sheets: ({ name, hidden, veryHidden }) => {
        if (!hidden && !veryHidden) seen.push(name)
        return false
      },
    })
    // Workbooks in the format of before 2007 know no choice and bring all their sheets.
    const names = seen.length ? seen : directory.sheets.map((sheet) => sheet.name)
    const name = pick(names) ?? names[0] ?? ''
    // One formatted cell at the bottom of the sheet would else cost a million rows.
    const { sheets } = await read(bytes, { sheets: [name], range: `A1:IV${mostRows + 1}` })
    const rows = filled(sheets.find((sheet) => sheet.name === name)?.rows ?? [])
    if (rows.length > mostRows) {
      throw new Failure('Lembar ini berisi lebih dari 20.000 baris. Bagi menjadi beberapa berkas.')
    }
    return { name, rows, names }
  } catch (error) {
    if (error instanceof Failure) throw error
    throw new Failure(
      error instanceof EncryptedFileError
        ? 'Berkas ini dikunci dengan kata sandi. Simpan ulang tanpa kata sandi, lalu coba lagi.'
        : 'Berkas ini tidak dapat dibaca sebagai lembar kerja Excel.',
    )
  }
}

const isFilled = (value: SheetValue) => value !== null && value !== ''

const filled = (rows: SheetValue[][]) =>
  upToLast(
    rows.map((row) => upToLast(row, isFilled)),
    (row) => row.length > 0,
  )

const upToLast = <Item>(items: Item[], counts: (item: Item) => boolean) =>
  items.slice(0, items.findLastIndex(counts) + 1)

/** The rows below the column heads as records, blank cells left out. A template's heads are found by one of them. */
export function sheetRecords(rows: SheetValue[][], head?: string): Record<string, SheetValue>[] {
  const isHead = (value: SheetValue) => sheetText(value).toLowerCase() === head?.toLowerCase()
  const start = Math.max(0, head ? rows.findIndex((row) => row.some(isHead)) : 0)
  const heads = (rows[start] ?? []).map(sheetText)
  return rows
    .slice(start + 1)
    .filter((row) => row.length)
    .map((row) => Object.fromEntries(row.map((value, place) => [heads[place] ?? '', value]).filter(isField)))
}

const isField = (field: unknown[]): field is [string, SheetValue] => !!field[0] && isFilled(field[1] as SheetValue)

/** What a cell says as text: a date as `2009-12-05`, a time as `07:30`, long numbers digit by digit. */
export function sheetText(value: SheetValue | undefined): string {
  if (!(value instanceof Date)) return String(value ?? '').trim()
  // Times without a date stand on the last day before the calendar of spreadsheets begins.
  return value.getUTCFullYear() < 1900 ? value.toISOString().slice(11, 16) : value.toISOString().slice(0, 10)
}
