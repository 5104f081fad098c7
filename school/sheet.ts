import { read } from 'hucre'

import { Refusal, text, type Answer, type Call } from './action.ts'
import type { Doc, Records } from './store.ts'

export type Sheet = {
  /** The column's heading, as the import template writes it, for each field. */
  columns: Record<string, string>
  /** Fields of which the first that is filled finds the record a row stands for. */
  key: string[]
  /** Turns a row's texts into what is stored; a thrown `Refusal` rejects the row. */
  read?: (row: Record<string, string>, records: Records) => object
}

/** The first sheet as texts. Headings may stand anywhere, since templates put instructions above them. */
export async function readRows(bytes: Buffer): Promise<string[][]> {
  const wrong = () => new Refusal(422, 'Berkas tidak dapat dibaca sebagai lembar kerja Excel.')
  const book = await read(new Uint8Array(bytes), { range: 'A1:IV20001' }).catch(() => {
    throw wrong()
  })
  const sheet = book.sheets[0]
  if (!sheet) throw wrong()
  return sheet.rows.map((row) =>
    row.map((cell) => (cell instanceof Date ? cell.toISOString().slice(0, 10) : text(cell).trim())),
  )
}

const plain = (heading: string) => heading.replace(/[*:]/g, '').trim().toLowerCase()

/** Saves each row as a record of its own: one that is refused does not hold up the others. */
export function importSheet(
  { rows = [], records }: Call,
  path: string,
  { columns, key, read: convert = (row) => row }: Sheet,
  save: (fields: Record<string, unknown>, existing: Doc | undefined) => void,
): Answer {
  const wanted = Object.entries(columns).map(([field, heading]) => [field, plain(heading)] as const)
  const head = rows.findIndex((row) => row.some((cell) => plain(cell) === wanted[0]![1]))
  if (head < 0) throw new Refusal(422, `Kolom "${Object.values(columns)[0]}" tidak ditemukan.`)
  const headings = rows[head]!.map(plain)
  const result = { created: 0, updated: 0, skipped: 0, failed: 0, errors: [] as { row: number; message: string }[] }
  // A heading with a slip in it would otherwise cost its whole column without a word.
  const missing = wanted.filter(([, heading]) => !headings.includes(heading)).map(([field]) => columns[field])
  const unknown = rows[head]!.filter((cell) => cell && !wanted.some(([, heading]) => heading === plain(cell)))
  if (missing.length && unknown.length) {
    const names = (all: unknown[]) => all.map((name) => `"${text(name)}"`).join(', ')
    result.errors.push({
      row: head + 1,
      message: `Kolom ${names(unknown)} tidak dikenal, ${names(missing)} tidak ada.`,
    })
  }

  for (const [index, cells] of rows.entries()) {
    if (index <= head || !cells.some(Boolean)) continue
    const row: Record<string, string> = {}
    for (const [field, heading] of wanted) {
      const cell = cells[headings.indexOf(heading)]
      if (cell) row[field] = cell
    }
    try {
      const fields = convert(row, records) as Record<string, unknown>
      const known = key.find((field) => fields[field])
      const existing = known ? records.find(path, { [known]: fields[known] })[0] : undefined
      if (existing && Object.entries(fields).every(([field, value]) => text(existing[field]) === text(value))) {
        result.skipped += 1
        continue
      }
      save(fields, existing)
      result[existing ? 'updated' : 'created'] += 1
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
      result.failed += 1
      result.errors.push({ row: index + 1, message: error.message })
    }
  }
  const { created, updated, failed } = result
  return { data: result, message: `${created} data dibuat, ${updated} diperbarui, ${failed} gagal.` }
}
