import { changedFile } from './client'
import { Failure } from './request'
import { inSession } from './work'
import {
  isFilled,
  readWorkbookSheet,
  roundedNumberIn,
  sheetText,
  UnreadableWorkbook,
  type MergedCells,
  type Sheet,
  type SheetChoice,
  type SheetValue,
} from './workbookReader'

export { sheetText, type Sheet, type SheetValue }

/** Reads one sheet of an uploaded workbook, the first that can be seen unless the caller picks another. */
export async function readSheet(file: Blob, pick?: SheetChoice): Promise<Sheet> {
  const reading = file.arrayBuffer().catch((error: unknown) => {
    throw file instanceof File ? changedFile(file.name) : error
  })
  try {
    return await inSession(reading.then((bytes) => readWorkbookSheet(new Uint8Array(bytes), pick)))
  } catch (error) {
    throw error instanceof UnreadableWorkbook ? new Failure(error.message) : error
  }
}

/**
 * The rows with what merged cells say in each of the rows that they reach over. Who is merged in the column of this head has
 * several lines, as for a long address: those below the first stay as they are, and name nobody.
 */
export function withMergedCells({ rows, merges }: Sheet, head: string) {
  const isHead = isCalled(head)
  const column = rows.find((row) => row.some(isHead))?.findIndex(isHead)
  const reach = ({ startRow, endRow }: MergedCells) =>
    Array.from({ length: Math.min(endRow, rows.length - 1) - startRow }, (_, line) => startRow + line + 1)
  const isPerson = ({ startRow, startCol }: MergedCells) =>
    startCol === column && !isHead(rows[startRow]?.[startCol] ?? null)
  const furtherLines = new Set(merges.filter(isPerson).flatMap(reach))
  const filled = rows.map((row) => [...row])
  for (const merge of merges) {
    const { startRow, startCol } = merge
    for (const place of reach(merge)) {
      if (filled[place]?.length && !furtherLines.has(place))
        filled[place][startCol] = rows[startRow]?.[startCol] ?? null
    }
  }
  return filled
}

const isCalled = (head?: string) => (value: SheetValue) => sheetText(value).toLowerCase() === head?.toLowerCase()

/**
 * The rows below the column heads as records, blank cells left out. A template's heads are found by one of them. Rows
 * that cannot be trusted come apart, each with its number in the file and the reason, for the user to see. With `needed`, a
 * number that has lost digits is a reason only in these columns: the row can do without the others.
 */
export function sheetRecords(rows: SheetValue[][], head?: string, needed?: string[]) {
  const isHead = isCalled(head)
  const start = Math.max(0, head ? rows.findIndex((row) => row.some(isHead)) : 0)
  const heads = (rows[start] ?? []).map(sheetText)
  /** Heads may take two rows, or stand above each group anew. */
  const isHeads = (row: SheetValue[]) => row.some((value, place) => isHead(value) && isHead(heads[place] ?? null))
  const records: Record<string, SheetValue>[] = []
  const refused: { row: number; message: string }[] = []
  for (const [index, row] of rows.entries()) {
    if (index <= start || !row.length || (head && isHeads(row))) continue
    const record = Object.fromEntries(row.map((value, place) => [heads[place] ?? '', value]).filter(isField))
    const message = roundedNumberIn(needed ? Object.fromEntries(needed.map((name) => [name, record[name]])) : record)
    if (message) refused.push({ row: index + 1, message })
    else records.push(record)
  }
  return { records, refused }
}

const isField = (field: unknown[]): field is [string, SheetValue] => !!field[0] && isFilled(field[1] as SheetValue)
