import { read } from 'hucre'

import { Refusal, text, type Answer, type Call } from './action.ts'
import type { Field } from './rows.ts'
import type { Doc, Kind, Records } from './store.ts'

export type Sheet<K extends Kind = Kind> = {
  /** The column's heading, as the import template writes it, for each field. */
  columns: Record<string, string>
  /** Fields of which the first that is filled finds the record a row stands for. */
  key: Field<K>[]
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

/** A heading with a slip in it would cost its whole column, and every row would be saved without it. */
function checkHeadings(found: string[], wanted: string[]) {
  const isIn = (headings: string[]) => (heading: string) => headings.some((one) => plain(one) === plain(heading))
  const unknown = found.filter((heading) => heading && !isIn(wanted)(heading))
  const missing = wanted.filter((heading) => !isIn(found)(heading))
  const names = (headings: string[]) => headings.map((heading) => `"${heading}"`).join(', ')
  if (unknown.length && missing.length)
    throw new Refusal(422, `Kolom ${names(missing)} tidak ditemukan. Periksa judul ${names(unknown)}.`)
}

/** Saves each row as a record of its own: one that is refused does not hold up the others. */
export function importSheet(
  { rows = [], records }: Call,
  path: Kind,
  { columns, key, read: convert = (row) => row }: Sheet,
  save: (fields: Record<string, unknown>, existing: Doc | undefined) => void,
): Answer {
  const wanted = Object.entries(columns).map(([field, heading]) => [field, plain(heading)] as const)
  const head = rows.findIndex((row) => row.some((cell) => plain(cell) === wanted[0]![1]))
  if (head < 0) throw new Refusal(422, `Kolom "${Object.values(columns)[0]}" tidak ditemukan.`)
  checkHeadings(rows[head]!, Object.values(columns))
  const headings = rows[head]!.map(plain)
  const result = { created: 0, updated: 0, skipped: 0, failed: 0, errors: [] as { row: number; message: string }[] }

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
