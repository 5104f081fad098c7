import type { RequestOptions } from './client'
import { apiRequest, Failure, type List } from './request'

// The one reader of lists. Servers put a list, and its total, in many places.

const at = (answer: unknown, place: string) =>
  place
    .split('.')
    .filter(Boolean)
    .reduce((value, key) => (value as Record<string, unknown> | null | undefined)?.[key], answer)

const usualPlaces = ['', 'data', 'data.data', 'data.list', 'items', 'data.items']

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
  const total = paging(answer, 'total') ?? rows.length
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
  }
}

/** A whole list. The first request is sent as given; further pages follow where the total is larger. */
export const getList = <Raw, Row = Raw>(path: string, { params, ...options }: Options<Raw, Row> = {}): Promise<Row[]> =>
  allPages((page, limit) =>
    getPage(path, { ...options, params: { ...params, ...(page > 1 && { page }), ...(limit && { limit }) } }),
  )

/**
 * Every record, however many pages the server makes of them. Most lists come whole with the first. `limit` comes only
 * for a server that turns no pages: so many are then asked for at once.
 */
export async function allPages<Row>(read: (page: number, limit?: number) => Promise<List<Row>>): Promise<Row[]> {
  const { rows, total } = await read(1)
  if (!rows.length || rows.length >= total) return rows
  const { rows: second } = await read(2)
  if (!second.length) return rows // a server that counts all records, whatever is asked for
  if (JSON.stringify(second) === JSON.stringify(rows)) return (await read(1, total)).rows
  const later = Array.from({ length: Math.ceil(total / rows.length) - 2 }, (_, i) => read(i + 3))
  return [...rows, ...second, ...(await Promise.all(later)).flatMap((page) => page.rows)]
}
