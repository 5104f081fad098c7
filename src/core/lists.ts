import type { RequestOptions } from './client'
import { apiRequest, Failure, orNone, type List } from './request'

// The one reader of lists. Servers put a list, and its total, in many places.

const at = (answer: unknown, place: string) =>
  place
    .split('.')
    .filter(Boolean)
    .reduce((value, key) => (value as Record<string, unknown> | null | undefined)?.[key], answer)

const usualPlaces = ['', 'data', 'data.data', 'data.list', 'list', 'items', 'data.items']

/**
 * The list in an answer. `null` is an empty one; an answer that holds none is a failure, or people would take a broken
 * server for an empty school. `place` names a further field, in the answer or in its `data`.
 */
export function extractListFromResponse<Row>(answer: unknown, place?: string): Row[] {
  const places = place ? [place, `data.${place}`, ...usualPlaces] : usualPlaces
  const found = places.map((one) => at(answer ?? null, one))
  const list = found.find(Array.isArray)
  if (list) return list
  if (found.includes(null)) return []
  throw new Failure('Jawaban server tidak berisi daftar yang diminta.')
}

const pagingPlaces = ['', 'meta', 'pagination', 'data', 'data.meta', 'data.pagination']

const paging = (answer: unknown, field: string) =>
  pagingPlaces.map((place) => at(answer, `${place}.${field}`)).find((value) => typeof value === 'number')

type Options<Raw, Row> = RequestOptions & { clean?: (raw: Raw) => Row; place?: string }

/** One page of a list, as `params` ask for it; the last one where that has vanished with its last record. */
export async function getPage<Raw, Row = Raw>(
  path: string,
  { clean, place, ...options }: Options<Raw, Row> = {},
): Promise<List<Row>> {
  const answer = await apiRequest('get', path, { ...options, bare: true })
  const rows = extractListFromResponse<Raw>(answer, place)
  const counted = paging(answer, 'total') ?? paging(answer, 'totalItems')
  const total = counted ?? rows.length
  const limit = Number(options.params?.limit)
  const isPaged = limit > 0 && total > rows.length
  const pages =
    paging(answer, 'totalPages') ?? paging(answer, 'total_pages') ?? (isPaged ? Math.ceil(total / limit) : 1)
  const last = Math.max(1, pages)
  if (!rows.length && Number(options.params?.page) > last) {
    return getPage(path, { clean, place, ...options, params: { ...options.params, page: last } })
  }
  return {
    rows: clean ? rows.map((raw) => clean(raw)) : (rows as unknown as Row[]),
    page: paging(answer, 'page') ?? Number(options.params?.page ?? 1),
    pages,
    total,
    ...(counted === undefined && limit > 0 && { isUncounted: true }),
  }
}

/** A whole list. The first request is sent as given; further pages follow where there are more. */
export const getList = <Raw, Row = Raw>(path: string, { params, ...options }: Options<Raw, Row> = {}): Promise<Row[]> =>
  allPages(
    ({ page, limit }) =>
      getPage(path, { ...options, params: { ...params, ...(page > 1 && { page }), ...(limit && { limit }) } }),
    Number(params?.limit ?? 0),
  )

/** What each page is asked for with: `(paging) => getMitra({ ...filter, ...paging })`. */
type Read<Row> = (paging: { page: number; limit: number }) => Promise<List<Row>>

/**
 * Every record, however many pages the server makes of them. Most lists come whole with the first. From a server that turns
 * no pages, all are then asked for at once, so `limit` changes.
 */
export async function allPages<Row>(read: Read<Row>, limit = 200): Promise<Row[]> {
  const { rows, total, isUncounted } = await read({ page: 1, limit })
  // Some count only what they send.
  if (isUncounted || (rows.length === limit && total === limit)) return readOn(read, rows, limit)
  if (!rows.length || rows.length >= total) return rows
  const { rows: second } = await read({ page: 2, limit })
  if (!second.length) return rows // a server that counts all records, whatever is asked for
  // The same page once more, to which a record may have been added meanwhile.
  const repeated = second.length - newOnes(second, rows).length
  if (repeated > rows.length / 2) return (await read({ page: 1, limit: total })).rows
  const later = Array.from({ length: Math.ceil(total / rows.length) - 2 }, (_, i) => read({ page: i + 3, limit }))
  return [...rows, ...second, ...(await Promise.all(later)).flatMap((page) => page.rows)]
}

const keyOf = (row: unknown) => (row as { id?: unknown } | null)?.id || JSON.stringify(row)

function newOnes<Row>(rows: Row[], known: Row[]) {
  const keys = new Set(known.map(keyOf))
  return rows.filter((row) => !keys.has(keyOf(row)))
}

/**
 * A server that does not count may have cut what fills a limit: the one it was given, or a round one of its own. Some give
 * more when asked for more, the others turn pages.
 */
async function readOn<Row>(read: Read<Row>, rows: Row[], limit: number): Promise<Row[]> {
  const more = (page: number, most: number) => read({ page, limit: most }).then((list) => list.rows, orNone)
  if (!rows.length || (rows.length !== limit && rows.length % 50)) return rows
  if (rows.length === limit) {
    const longer = await more(1, limit * 5)
    if (longer.length > limit) return readOn(read, longer, limit * 5)
  }
  const all = [...rows]
  for (let page = 2; ; page++) {
    const next = newOnes(await more(page, rows.length), all)
    if (!next.length) return all
    all.push(...next)
  }
}
