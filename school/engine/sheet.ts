import { withPlainQuotes } from '../../src/core/format.ts'
import { toWaNumber } from '../../src/core/links.ts'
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
  /** What tells records of one name apart. */
  apart?: Field<K>
  /**
   * Where a name may have branches: the fields with their phone numbers. A file that writes a name with several values of
   * `apart` means as many records, known or new. A row that differs there from the only record is a new branch if it has none
   * of its numbers either.
   */
  branchesBy?: Field<K>[]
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

/** An address may be written with other capitals, blanks and points. */
const letters = (value: unknown) =>
  text(value)
    .toLowerCase()
    .replace(/[^\p{L}\d]/gu, '')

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

const differences = (doc: Doc, fields: Fields) =>
  Object.entries(fields).filter(([field, value]) => text(doc[field]) !== text(value)).length

/** The record that a row stands for. Two people may share a name, or by mistake a number: the likelier one is meant. */
function meantBy(fields: Fields, candidates: Doc[]) {
  const [best, next] = candidates.toSorted((a, b) => differences(a, fields) - differences(b, fields))
  if (best && next && differences(best, fields) && differences(best, fields) === differences(next, fields)) {
    throw new Refusal(409, 'Baris ini cocok dengan lebih dari satu data. Ubah data tersebut melalui formulirnya.')
  }
  return best
}

/** Saves each row as a record of its own: one that is refused leaves nothing behind and does not hold up the others. */
export function importSheet(
  { rows = [], records, store }: Call,
  path: Kind,
  sheet: Sheet,
  save: (fields: Fields, existing: Doc | undefined) => void,
): Answer {
  const { columns, key, find, corrects = [], apart, branchesBy, temporary = {}, read: convert = (row) => row } = sheet
  const [first = ''] = Object.values(columns)
  const head = rows.findIndex((row) => row.some((cell) => plain(cell) === plain(first)))
  if (head < 0) throw new Refusal(422, `Kolom "${first}" tidak ditemukan.`)
  const places = placesOf(rows[head]!, sheet)
  const isLacking = (field: string) => field in columns && !places.has(field)

  const isLasting = (field: string, value: unknown) =>
    !!text(value) && !text(value).startsWith(Reflect.get(temporary, field) ?? '\n')
  /** In which row this file has last met a record. */
  const met = new Map<string, number>()

  /** Whether a row with a surer key of its own stands for another record of this name. */
  const isApart = (doc: Doc, fields: Fields) =>
    !!apart && !!doc[apart] && !!fields[apart] && text(doc[apart]) !== text(fields[apart])

  const isCorrected = (doc: Doc, fields: Fields) =>
    corrects.length > 0 &&
    corrects.every((field) => !!letters(fields[field]) && letters(doc[field]) === letters(fields[field]))

  /** The records that a row's keys find. Who has another value of a surer one is somebody else, unless that is corrected. */
  function candidatesFor(fields: Fields) {
    const given = key.filter((field) => fields[field])
    const lasting = given.filter((field) => isLasting(field, fields[field]))
    const sure = lasting.length ? lasting : given
    for (const [place, field] of sure.entries()) {
      const found = records
        .find(path, { [field]: fields[field] })
        .filter((doc) => sure.slice(0, place).every((one) => !isLasting(one, doc[one])) || isCorrected(doc, fields))
        .filter((doc) => !place || !isApart(doc, fields))
      if (found.length) return { field, found }
    }
    return { field: sure[0] ?? '', found: [] }
  }

  const name = key.at(-1)!
  const branched = branchesBy && apart ? namesWithSeveral(apart) : new Set()

  /** The names that this file writes with more than one value of a field. */
  function namesWithSeveral(field: string) {
    const rest = rows.slice(head + 1).map((cells) => [name, field].map((one) => letters(cells[places.get(one) ?? -1])))
    const first = new Map(rest.toReversed().flatMap(([of = '', value]) => (of && value ? [[of, value]] : [])))
    return new Set(rest.flatMap(([of = '', value]) => (value && first.get(of) !== value ? of : [])))
  }

  /** A company that has moved keeps its numbers; its branch has others. */
  function isOtherBranch(doc: Doc, fields: Fields) {
    if (!apart || !doc[apart] || !fields[apart] || letters(doc[apart]) === letters(fields[apart])) return false
    const known = branchesBy?.filter((field) => doc[field] && fields[field]) ?? []
    return known.length > 0 && known.every((field) => toWaNumber(text(doc[field])) !== toWaNumber(text(fields[field])))
  }

  function toldApart(fields: Fields, found: Doc[]) {
    const isBranch = branched.has(letters(fields[name])) || (found.length === 1 && isOtherBranch(found[0]!, fields))
    if (!apart || found.length < (isBranch ? 1 : 2)) return found
    // A sheet without the column may repeat what is stored, but changes none of them.
    const meant = found.filter((doc) =>
      isLacking(apart) ? !differences(doc, fields) : letters(doc[apart]) === letters(fields[apart]),
    )
    if (meant.length || (isBranch && fields[apart])) return meant
    const hint = `Isi kolom ${columns[apart]} seperti yang tercatat, atau gunakan formulir.`
    throw new Refusal(409, `Nama ini tercatat lebih dari sekali. ${hint}`)
  }

  function importRow(cells: string[], row: number) {
    // Exports write a dash where there is nothing.
    const filled = [...places]
      .map(([field, place]) => [field, withIsoDate(withPlainQuotes(cells[place] ?? ''))] as const)
      .filter(([, cell]) => cell && cell !== '-')
    const rounded = roundedNumberIn(Object.fromEntries(filled.map(([field, cell]) => [columns[field] ?? field, cell])))
    if (rounded) throw new Refusal(422, rounded)
    const converted = Object.entries(convert(Object.fromEntries(filled), records))
    const fields: Fields = Object.fromEntries(converted.filter(([field]) => !isLacking(field)))
    const { field, found } = candidatesFor(fields)
    const existing = find?.(fields, records) ?? meantBy(fields, toldApart(fields, found))
    for (const one of key)
      if (existing && isLasting(one, existing[one]) && !isLasting(one, fields[one])) delete fields[one]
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
