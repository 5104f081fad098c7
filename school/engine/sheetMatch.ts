// Which record a row of a spreadsheet stands for.
import { toWaNumber } from '../../src/core/links.ts'
import { Refusal, text } from './action.ts'
import type { Sheet } from './sheet.ts'
import type { Doc, Kind, Records } from './store.ts'

export type Fields = Record<string, unknown>

export const differences = (doc: Doc, fields: Fields) =>
  Object.entries(fields).filter(([field, value]) => text(doc[field]) !== text(value)).length

/** Whether a number will stay, and so says who is meant. */
export const isLasting = ({ temporary = {} }: Sheet, field: string, value: unknown) =>
  !!text(value) && !text(value).startsWith(Reflect.get(temporary, field) ?? '\n')

/** An address may be written with other capitals, blanks and points. */
const letters = (value: unknown) =>
  text(value)
    .toLowerCase()
    .replace(/[^\p{L}\d]/gu, '')

/** The names that a file writes with several values of `apart`: each means a record of its own. */
export function branchedNames(rows: string[][], places: Map<string, number>, { key, apart, branchesBy }: Sheet) {
  const first = new Map<string, string>()
  const branched = new Set<string>()
  for (const cells of branchesBy && apart ? rows : []) {
    const [name, value] = [key.at(-1)!, apart!].map((field) => letters(cells[places.get(field) ?? -1]))
    if (!name || !value) continue
    if (!first.has(name)) first.set(name, value)
    else if (first.get(name) !== value) branched.add(name)
  }
  return branched
}

type File = { isLacking: (field: string) => boolean; branched: Set<string> }

/** Finds a row's record, and tells by which field. Where there is a doubt, the row is refused. */
export function recordFinder(records: Records, path: Kind, sheet: Sheet, { isLacking, branched }: File) {
  const { columns, key, find, corrects = [], apart, branchesBy = [] } = sheet
  const isSame = (field: string, doc: Doc, fields: Fields) => letters(doc[field]) === letters(fields[field])

  const isCorrected = (doc: Doc, fields: Fields) =>
    corrects.length > 0 && corrects.every((field) => !!letters(fields[field]) && isSame(field, doc, fields))

  const isApart = (doc: Doc, fields: Fields) =>
    !!apart && !!doc[apart] && !!fields[apart] && !isSame(apart, doc, fields)

  /** Those whom the surest key finds. Who has another value of a surer one is somebody else, unless that is corrected. */
  function byKey(fields: Fields) {
    const given = key.filter((field) => fields[field])
    const lasting = given.filter((field) => isLasting(sheet, field, fields[field]))
    const sure = lasting.length ? lasting : given
    for (const [place, field] of sure.entries()) {
      const hasNoOther = (doc: Doc) => sure.slice(0, place).every((surer) => !isLasting(sheet, surer, doc[surer]))
      const found = records
        .find(path, { [field]: fields[field] })
        .filter((doc) => !place || ((hasNoOther(doc) || isCorrected(doc, fields)) && !isApart(doc, fields)))
      if (found.length) return { field, found }
    }
    return { field: sure[0] ?? '', found: [] }
  }

  /** A company that has moved keeps its numbers; its branch has others. */
  function isOtherBranch(doc: Doc, fields: Fields) {
    const known = branchesBy.filter((field) => doc[field] && fields[field])
    const isNew = (field: string) => toWaNumber(text(doc[field])) !== toWaNumber(text(fields[field]))
    return isApart(doc, fields) && known.length > 0 && known.every(isNew)
  }

  /** Of several records with one name, those that `apart` tells. */
  function toldApart(fields: Fields, found: Doc[]) {
    const isBranch =
      branched.has(letters(fields[key.at(-1)!])) || (found.length === 1 && isOtherBranch(found[0]!, fields))
    if (!apart || found.length < (isBranch ? 1 : 2)) return found
    // A sheet without the column may repeat what is stored, but changes none of them.
    const meant = found.filter((doc) => (isLacking(apart) ? !differences(doc, fields) : isSame(apart, doc, fields)))
    if (meant.length || (isBranch && fields[apart])) return meant
    const hint = `Isi kolom ${columns[apart]} seperti yang tercatat, atau gunakan formulir.`
    throw new Refusal(409, `Nama ini tercatat lebih dari sekali. ${hint}`)
  }

  return (fields: Fields) => {
    const { field, found } = byKey(fields)
    return { field, existing: find?.(fields, records) ?? likeliest(fields, toldApart(fields, found)) }
  }
}

/** Two people may share a name, or by mistake a number. */
function likeliest(fields: Fields, candidates: Doc[]) {
  const [best, next] = candidates.toSorted((a, b) => differences(a, fields) - differences(b, fields))
  if (best && next && differences(best, fields) && differences(best, fields) === differences(next, fields)) {
    throw new Refusal(409, 'Baris ini cocok dengan lebih dari satu data. Ubah data tersebut melalui formulirnya.')
  }
  return best
}
