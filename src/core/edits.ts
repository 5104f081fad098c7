import { hashKey, type Query } from '@tanstack/react-query'

import { cache } from './cache'

// Two people may change one record at the same time. What one of them types lies over the record as it is now, not as it
// was when they began.

type Fields = Record<string, unknown>
type Edits<Value> = { typed: Value; seen: Value; now: Value }

/** Whether two values say the same, however they were made. */
export const isSame = (one: unknown, other: unknown) => one === other || hashKey([one]) === hashKey([other])

const isFields = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype

const idOf = (row: unknown) =>
  isFields(row) && ['string', 'number'].includes(typeof row.id) ? String(row.id as string) : undefined

/** Rows by their ids, if all have one. */
function rowsById(value: unknown) {
  if (!Array.isArray(value)) return undefined
  const rows = new Map(value.map((row: unknown) => [idOf(row), row]))
  return rows.has(undefined) || rows.size < value.length ? undefined : (rows as Map<string, unknown>)
}

/**
 * Keeps what each of two people has changed since the record was `seen`. Where both changed the same, the typed value
 * stands, and `both` names the place.
 */
export function layOver<Value>({ typed, seen, now }: Edits<Value>): { value: Value; both: string[] } {
  const both: string[] = []

  function merge(path: string, mine: unknown, before: unknown, theirs: unknown): unknown {
    if (isSame(mine, before)) return theirs
    if (isSame(theirs, before) || isSame(mine, theirs)) return mine
    const place = (name: string) => (path ? `${path}.${name}` : name)
    if (isFields(mine) && isFields(before) && isFields(theirs)) {
      const names = Object.keys({ ...theirs, ...mine })
      return Object.fromEntries(names.map((name) => [name, merge(place(name), mine[name], before[name], theirs[name])]))
    }
    const [own, old, others] = [rowsById(mine), rowsById(before), rowsById(theirs)]
    if (own && old && others) {
      const ids = [...new Set([...own.keys(), ...others.keys()])]
      return ids
        .map((id) => merge(place(id), own.get(id), old.get(id), others.get(id)))
        .filter((row) => row !== undefined)
    }
    both.push(path)
    return mine
  }
  return { value: merge('', typed, seen, now) as Value, both }
}

type Step = string | { id: string; index: number }

/** Where a record lies in an answer: rows lie in lists, lists in answers. */
function pathTo(isIt: (value: unknown) => boolean, within: unknown, depth = 4): Step[] | undefined {
  if (isIt(within)) return []
  if (!depth || typeof within !== 'object' || !within) return undefined
  for (const [name, value] of Object.entries(within)) {
    const path = typeof value === 'object' && value ? pathTo(isIt, value, depth - 1) : undefined
    if (path) return [Array.isArray(within) ? { id: idOf(value) ?? '', index: Number(name) } : name, ...path]
  }
  return undefined
}

/** The same place in a later answer. A row is found by its id, wherever it stands by then. */
const follow = (answer: unknown, path: Step[]) =>
  path.reduce<unknown>((value, step) => {
    if (typeof step === 'string') return (value as Fields | undefined)?.[step]
    const rows = (value ?? []) as unknown[]
    return step.id ? rows.find((row) => idOf(row) === step.id) : rows[step.index]
  }, answer)

/** How to read a record again that some query has brought. There is no way for one that was made up since. */
function sourceOf<Row extends object>(record: Row) {
  const id = idOf(record)
  // A selected or refreshed list may hold an equal copy.
  const isIt = (value: unknown) => value === record || (id !== undefined && idOf(value) === id && isSame(value, record))
  const queries = (cache.getQueryCache().getAll() as Query[]).filter(({ state }) => state.data !== undefined)
  const asRead = queries.map((query) => ({ query, view: (answer: unknown) => answer }))
  // A screen may show records in a form of its own.
  const asShown = queries.flatMap((query) =>
    query.observers.flatMap(({ options: { select } }) => (select ? { query, view: select } : [])),
  )
  for (const { query, view } of [...asRead, ...asShown]) {
    const path = pathTo(isIt, view(query.state.data))
    if (path) {
      return async () => follow(view(await query.fetch(undefined, { cancelRefetch: true })), path) as Row | undefined
    }
  }
  return undefined
}

/** Follows the record under an editor. `fields` are those of a new one, until `stands` brings what was read. */
export function followRecord<Row extends object, Fields extends object>(fields: Fields) {
  let seen = fields
  let record: Row | undefined
  let read: ReturnType<typeof sourceOf<Row>>
  return {
    /** The record as it was last read. */
    record: () => record,
    /** What the typing lies over. */
    seen: () => seen,
    /** The editor shows this record, and nothing is typed into it yet. */
    begin(stored: Row, now: Fields) {
      ;[record, seen, read] = [stored, now, sourceOf(stored)]
    },
    /** These fields have just been saved. */
    settle(saved: Fields) {
      seen = saved
    },
    /** Reads it once more, from where it came. */
    readAgain: async () => read?.().catch(() => undefined),
    /** What was typed, over a later state of it. The editor itself stays as it is. */
    compare: (typed: Fields, now: Fields) => layOver({ typed, seen, now }),
    /** Brings a later state of it under what was typed. What both have changed is named until the user knows of it. */
    layOver(typed: Fields, later: Row, now: Fields, isTold = false) {
      const { value, both } = layOver({ typed, seen, now })
      const untold = isTold ? [] : both.map((path) => path.split('.')[0] as keyof Fields)
      const former = seen
      read ??= sourceOf(later)
      record = later
      seen = { ...now, ...Object.fromEntries(untold.map((name) => [name, former[name]])) }
      return { value, both }
    },
  }
}
