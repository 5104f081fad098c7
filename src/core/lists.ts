import type { RequestOptions } from './client'
import { apiRequest, Failure, type List } from './request'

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

type Paging = {
  page?: number
  limit?: number
  total?: number
  totalItems?: number
  totalPages?: number
  total_pages?: number
}

const pagingOf = (answer: unknown) =>
  ['', 'pagination', 'meta', 'data.pagination', 'data.meta', 'data']
    .map((place) => at(answer, place) as Paging | undefined)
    .find((paging) => typeof (paging?.total ?? paging?.totalItems) === 'number')

type Options<Raw, Row> = RequestOptions & { clean?: (raw: Raw) => Row; place?: string }

/** One page of a list, as `params` ask for it; the last one where that has vanished with its last record. */
export async function getPage<Raw, Row = Raw>(path: string, options: Options<Raw, Row> = {}): Promise<List<Row>> {
  const { clean, place, params, ...rest } = options
  const answer = await apiRequest('get', path, { ...rest, params, bare: true })
  const rows = extractListFromResponse<Raw>(answer, place)
  const [asked, most] = [Number(params?.page ?? 1), Number(params?.limit ?? 0)]
  const paging = pagingOf(answer)
  const total = paging?.total ?? paging?.totalItems ?? (asked - 1) * most + rows.length
  // The first page tells how many there are on one: it may be fewer than were asked for.
  const size = paging?.limit || (asked === 1 && rows.length) || most || total
  // Without a total, a full page may have a next one.
  const isOpen = !paging && most > 0 && rows.length === most
  const pages = paging?.totalPages || paging?.total_pages || Math.ceil((total + Number(isOpen)) / size) || 1
  if (!rows.length && asked > pages) return getPage(path, { ...options, params: { ...params, page: pages } })
  return {
    rows: clean ? rows.map((raw) => clean(raw)) : (rows as unknown as Row[]),
    page: paging?.page ?? asked,
    pages,
    total,
  }
}

/** A whole list. The first request is sent as given; further pages follow where there are more. */
export const getList = <Raw, Row = Raw>(path: string, { params, ...options }: Options<Raw, Row> = {}): Promise<Row[]> =>
  allPages(
    ({ page, limit }) =>
      getPage(path, { ...options, params: { ...params, ...(page > 1 && { page }), ...(limit && { limit }) } }),
    Number(params?.limit ?? 0),
  )

/** Every record of a list. `read` asks for one page: `(paging) => getMitra({ ...filter, ...paging })`. */
export async function allPages<Row>(
  read: (paging: { page: number; limit: number }) => Promise<List<Row>>,
  limit = 200,
): Promise<Row[]> {
  const { rows, pages, total } = await read({ page: 1, limit })
  // A full list without a total may go on, and know no pages: it gives more where more are asked for.
  if (pages > 1 && total === limit) return allPages(read, limit * 10)
  const later = await Promise.all(Array.from({ length: pages - 1 }, (_, i) => read({ page: i + 2, limit })))
  // One with a total may know no pages either: then its first rows come again.
  if (limit < total && JSON.stringify(later[0]?.rows[0]) === JSON.stringify(rows[0])) return allPages(read, total)
  return [rows, ...later.map((list) => list.rows)].flat()
}
