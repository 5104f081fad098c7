import { hashKey } from '@tanstack/react-query'

// Two people may change one record at the same time. Neither of them undoes what the other has saved: what is typed is
// put over the record as the server has it now, not over the one that the editor was opened with.

type Fields = Record<string, unknown>

const isFields = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype

/** A copy to compare with later, whatever becomes of the original. Files and sets are told by what they hold. */
export function snapshot<Value>(value: Value): Value
export function snapshot(value: unknown): unknown {
  if (value instanceof File) return [value.name, value.size, value.lastModified]
  if (value instanceof Set || value instanceof Map) return [...value].map(snapshot)
  if (Array.isArray(value)) return value.map(snapshot)
  return isFields(value)
    ? Object.fromEntries(Object.entries(value).map(([name, part]) => [name, snapshot(part)]))
    : value
}

/** Whether two values say the same, however they were made. */
export const isSame = (one: unknown, other: unknown) =>
  one === other || hashKey([snapshot(one)]) === hashKey([snapshot(other)])

type Versions<Value> = {
  /** As the editor shows it, with what was typed. */
  mine: Value
  /** As the editor showed it before anything was typed. */
  before: Value
  /** As the server has it now. */
  theirs: Value
  /** What this editor has tried to save already. Its answer may be lost, and then it is nobody else's change. */
  sent?: Value
}

/**
 * Puts together what two people have changed. Where both have changed the same, `merged` has what was typed here, and
 * `conflicts` names the place, such as `alamat.kota`.
 */
export function mergeEdits<Value>(versions: Versions<Value>): { merged: Value; conflicts: string[] } {
  const conflicts: string[] = []

  function merge(path: string, { mine, before, theirs, sent }: Required<Versions<unknown>>): unknown {
    // Also what was sent and then typed back.
    const isTouched = !isSame(mine, before) || !isSame(mine, sent)
    const isChangedByOthers = !isSame(theirs, before) && !isSame(theirs, sent)
    if (!isTouched) return theirs
    if (!isChangedByOthers || isSame(mine, theirs)) return mine

    const partOf = (name: string, of: (version: unknown) => unknown) =>
      merge(path ? `${path}.${name}` : name, {
        mine: of(mine),
        before: of(before),
        theirs: of(theirs),
        sent: of(sent),
      })
    if (isFields(mine) && isFields(before) && isFields(theirs)) {
      const names = Object.keys({ ...theirs, ...mine })
      return Object.fromEntries(
        names.map((name) => [name, partOf(name, (fields) => (fields as Fields | undefined)?.[name])]),
      )
    }
    if (hasIds(mine) && hasIds(before) && hasIds(theirs)) {
      const ids = isReordered(mine, before) ? joinOrders(mine, theirs) : joinOrders(theirs, mine)
      return ids
        .map((id) => partOf(id, (rows) => (rows as Row[] | undefined)?.find((row) => String(row.id) === id)))
        .filter((row) => row !== undefined)
    }
    conflicts.push(path)
    return mine
  }

  const { sent = versions.before } = versions
  return { merged: merge('', { ...versions, sent }) as Value, conflicts }
}

type Row = { id: string | number }

const idsOf = (rows: Row[]) => rows.map(({ id }) => String(id))

/** A list whose rows can be told apart. */
function hasIds(value: unknown): value is Row[] {
  if (!Array.isArray(value)) return false
  const rows = value.filter((row) => isFields(row) && ['string', 'number'].includes(typeof row.id)) as Row[]
  return new Set(idsOf(rows)).size === value.length
}

/** Whether the rows that both lists have stand in another order. */
function isReordered(rows: Row[], before: Row[]) {
  const [now, then] = [idsOf(rows), idsOf(before)]
  return !isSame(
    now.filter((id) => then.includes(id)),
    then.filter((id) => now.includes(id)),
  )
}

/** The rows of both lists in the order of the first. What only the second has keeps its neighbour from there. */
function joinOrders(first: Row[], second: Row[]) {
  const ids = idsOf(first)
  idsOf(second).forEach((id, place, others) => {
    if (!ids.includes(id)) ids.splice(ids.indexOf(others[place - 1] ?? '') + 1, 0, id)
  })
  return ids
}

/** Fields of which a form preselects the usual value, and what people change while they have these before them. */
export type Guesses<Field = string> = { guesses: readonly Field[]; beside: readonly Field[] }

/**
 * What a form preselects where the record is silent becomes a fact only once somebody has seen it: not in a section that was
 * never open, and not beside a change of something else, such as a phone number.
 */
export function withoutUnseen<Body extends object, Section extends string>(
  body: Body,
  record: object,
  sections: Record<Section, Guesses>,
  isOpen: (section: Section) => boolean,
  changed: string[],
) {
  const unseen = (Object.keys(sections) as Section[]).flatMap((section) => {
    const { guesses, beside } = sections[section]
    const isMeant = !changed.length || [...guesses, ...beside].some((field) => changed.includes(field))
    return isOpen(section) && isMeant ? [] : guesses
  })
  const isKept = ([name]: [string, unknown]) => !unseen.includes(name) || (record as Fields)[name]
  return Object.fromEntries(Object.entries(body).filter(isKept)) as Partial<Body>
}
