import { withPlainQuotes } from '../../src/core/format.ts'
import { readWorkbookSheet, roundedNumberIn, sheetText, UnreadableWorkbook } from '../../src/core/workbookReader.ts'
import { Refusal, text, type Answer, type Call } from './action.ts'
import type { Field } from './rows.ts'
import type { Doc, Kind, Records } from './store.ts'

export type Sheet<K extends Kind = Kind> = {
  /** The column's heading, as the import template writes it, for each field. */
  columns: Record<string, string>
  /** Headings that the list's export writes beyond the template's, each with the field it fills, if any. */
  exported?: Record<string, string | null>
  /** Fields that find the record a row stands for, the surest first. */
  key: Field<K>[]
  /** Finds it where no single field does. */
  find?: (fields: Record<string, unknown>, records: Records) => Doc | undefined
  /** Fields that show, when all are alike, that a row with another surer key corrects it. */
  corrects?: Field<K>[]
  /** What tells records of one name apart: who has another value here is another one. */
  apart?: Field<K>
  /** How numbers begin that somebody has until the real one arrives: they say little of who is meant. */
  temporary?: { [F in Field<K>]?: string }
  /** Turns a row's texts into what is stored; a thrown `Refusal` rejects the row. */
  read?: (row: Record<string, string>, records: Records) => object
}

/** The first visible sheet as texts. Headings may stand anywhere, since templates put instructions above them. */
export async function readRows(bytes: Buffer): Promise<string[][]> {
  try {
    const { rows } = await readWorkbookSheet(new Uint8Array(bytes))
    return rows.map((row) => row.map(sheetText))
  } catch (error) {
    throw error instanceof UnreadableWorkbook ? new Refusal(422, error.message) : error
  }
}

const plain = (heading: string) => heading.replace(/[*:]/g, '').trim().toLowerCase()

/** In which column each field stands. A heading with a slip in it would cost its whole column, so it is refused. */
function placesOf(headings: string[], { columns, exported = {} }: Sheet) {
  const fieldOf = new Map<string, string | null>([
    ...Object.entries(columns).map(([field, heading]) => [plain(heading), field] as const),
    ...Object.entries(exported).map(([heading, field]) => [plain(heading), field] as const),
  ])
  const places = new Map<string, number>()
  for (const [place, heading] of headings.entries()) {
    const field = fieldOf.get(plain(heading))
    if (field && !places.has(field)) places.set(field, place)
  }
  // Lists kept elsewhere begin with a running number.
  const isNumber = (heading: string) => /^(no|nomor)\.?$/.test(plain(heading))
  const unknown = headings.filter((heading) => heading && !fieldOf.has(plain(heading)) && !isNumber(heading))
  const missing = Object.entries(columns).flatMap(([field, heading]) => (places.has(field) ? [] : heading))
  const names = (list: string[]) => list.map((heading) => `"${heading}"`).join(', ')
  if (unknown.length && missing.length)
    throw new Refusal(422, `Kolom ${names(missing)} tidak ditemukan. Periksa judul ${names(unknown)}.`)
  return places
}

/** `1/8/2026` is the first of August. Whatever else a cell holds stays as it is. */
function withIsoDate(cell: string) {
  const [, day = '', month = '', year = ''] = cell.match(/^(\d{1,2})[/.-](\d{1,2})[/.-](\d{4})$/) ?? []
  const date = `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`
  const moment = new Date(date)
  // The 31st of February is nobody's birthday.
  return !Number.isNaN(moment.getTime()) && moment.toISOString().startsWith(date) ? date : cell
}

type Fields = Record<string, unknown>

/** What a row says, as it is stored. Exports write a dash where there is nothing. */
function fieldsOf(cells: string[], places: Map<string, number>, { columns, read }: Sheet, records: Records): Fields {
  const filled = [...places]
    .map(([field, place]) => [field, withIsoDate(withPlainQuotes(cells[place] ?? ''))] as const)
    .filter(([, cell]) => cell && cell !== '-')
  const rounded = roundedNumberIn(Object.fromEntries(filled.map(([field, cell]) => [columns[field] ?? field, cell])))
  if (rounded) throw new Refusal(422, rounded)
  const row = Object.fromEntries(filled)
  return { ...(read?.(row, records) ?? row) }
}

const differences = (doc: Doc, fields: Fields) =>
  Object.entries(fields).filter(([field, value]) => text(doc[field]) !== text(value)).length

/** Whether a number will stay, and so says who is meant. */
const isLasting = ({ temporary = {} }: Sheet, field: string, value: unknown) =>
  !!text(value) && !text(value).startsWith(Reflect.get(temporary, field) ?? '\n')

/** An address may be written with other capitals, blanks and points. */
const letters = (value: unknown) =>
  text(value)
    .toLowerCase()
    .replace(/[^\p{L}\d]/gu, '')

/** The record that a row stands for, and the field that tells. Where several fit, the row is refused. */
function recordOf(fields: Fields, records: Records, path: Kind, sheet: Sheet) {
  const { key, find, corrects = [], apart } = sheet
  const isSame = (doc: Doc) => (field: string) =>
    !!letters(fields[field]) && letters(doc[field]) === letters(fields[field])
  const isApart = (doc: Doc) => !!apart && !!doc[apart] && !!fields[apart] && !isSame(doc)(apart)
  const given = key.filter((field) => fields[field])
  const lasting = given.filter((field) => isLasting(sheet, field, fields[field]))
  const sure = lasting.length ? lasting : given
  for (const [place, field] of sure.entries()) {
    // Who has another value of a surer key is somebody else, unless that is being corrected.
    const isMeant = (doc: Doc) =>
      sure.slice(0, place).every((surer) => !isLasting(sheet, surer, doc[surer])) ||
      (corrects.length > 0 && corrects.every(isSame(doc)))
    const found = records
      .find(path, { [field]: fields[field] })
      .filter((doc) => isMeant(doc) && !(field === key.at(-1) && isApart(doc)))
    const isAlike = (doc: Doc) => given.every((one) => text(doc[one]) === text(fields[one]))
    const [existing, other] = found.length > 1 ? found.filter(isAlike) : found
    if (found.length && (!existing || other)) {
      throw new Refusal(409, 'Baris ini cocok dengan lebih dari satu data. Ubah data tersebut melalui formulirnya.')
    }
    if (existing) return { field, existing }
  }
  return { field: sure[0] ?? '', existing: find?.(fields, records) }
}

/** Saves each row as a record of its own: one that is refused leaves nothing behind and does not hold up the others. */
export function importSheet(
  { rows = [], records, store }: Call,
  path: Kind,
  sheet: Sheet,
  save: (fields: Fields, existing: Doc | undefined) => void,
): Answer {
  const { columns, key } = sheet
  const [first = ''] = Object.values(columns)
  const head = rows.findIndex((row) => row.some((cell) => plain(cell) === plain(first)))
  if (head < 0) throw new Refusal(422, `Kolom "${first}" tidak ditemukan.`)
  const places = placesOf(rows[head]!, sheet)
  const isLacking = (field: string) => field in columns && !places.has(field)
  /** In which row this file has last met a record. */
  const met = new Map<string, number>()

  function importRow(cells: string[], row: number) {
    const fields = fieldsOf(cells, places, sheet, records)
    for (const field of Object.keys(fields)) if (isLacking(field)) delete fields[field]
    const { existing, field } = recordOf(fields, records, path, sheet)
    // A temporary number does not take the place of the real one.
    for (const one of key)
      if (existing && isLasting(sheet, one, existing[one]) && !isLasting(sheet, one, fields[one])) delete fields[one]
    const isSame = !!existing && !differences(existing, fields)
    const earlier = existing && met.get(existing.id)
    if (earlier && !isSame)
      throw new Refusal(409, `Baris ${row} memakai ${columns[field] ?? 'isian'} yang sama dengan baris ${earlier}.`)
    if (!isSame) save(fields, existing)
    const saved = existing ?? (field ? records.find(path, { [field]: fields[field] }).at(-1) : undefined)
    if (saved) met.set(saved.id, row)
    return isSame ? 'skipped' : existing ? 'updated' : 'created'
  }

  /** Who filled in the sheet knows its headings, not our fields. */
  const headed = (all: string, field: string) => (columns[field] ? `"${columns[field]}"` : all)

  const result = { created: 0, updated: 0, skipped: 0, failed: 0, errors: [] as { row: number; message: string }[] }
  for (const [index, cells] of rows.entries()) {
    if (index <= head || !cells.some(Boolean)) continue
    try {
      result[store.transaction(() => importRow(cells, index + 1))] += 1
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
      result.failed += 1
      result.errors.push({ row: index + 1, message: error.message.replace(/"(\w+)"/, headed) })
    }
  }
  const { created, updated, failed } = result
  return { data: result, message: `${created} data dibuat, ${updated} diperbarui, ${failed} gagal.` }
}
