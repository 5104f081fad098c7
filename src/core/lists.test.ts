import { answerOnce, requests, signIn } from '@tests/app'
import { expect, test } from 'vitest'

import { allPages, extractListFromResponse, getList, getPage } from './lists'
import { Failure } from './request'

const rows = [{ id: 'a' }, { id: 'b' }]

test.each([
  [rows, rows],
  [{ data: rows }, rows],
  [{ data: { data: rows } }, rows],
  [{ data: { list: rows } }, rows],
  [{ list: rows }, rows],
  [{ items: rows }, rows],
  [{ data: { items: rows } }, rows],
  [{ data: null, logs: rows }, rows],
  [{ data: { logs: rows } }, rows],
  [undefined, []],
  [{ data: null }, []],
  [{ data: { list: null } }, []],
])('the list in %j is found', (answer, list) => {
  expect(extractListFromResponse(answer, 'logs')).toEqual(list)
})

const answer = (body: object) => answerOnce('get', '/list', { body: { success: true, ...body } })

test.each([{}, { data: {} }, { data: { data: 'x' } }, { data: 'x' }])('%j is no empty list', async (body) => {
  await signIn()
  answer(body)
  await expect(getList('/list')).rejects.toThrow('tidak berisi daftar')
})

test.each([
  [{ data: rows }, { total: 2, pages: 1, isUncounted: true }],
  [
    { items: rows, total: 7 },
    { total: 7, pages: 4 },
  ],
  [
    { data: rows, meta: { total: 7, totalPages: 5 } },
    { total: 7, pages: 5 },
  ],
  [{ data: { list: rows, pagination: { total: 7, total_pages: 5 } } }, { total: 7, pages: 5 }],
  [
    { data: rows, pagination: { totalItems: 7, totalPages: 4 } },
    { total: 7, pages: 4 },
  ],
])('%j is counted', async (body, counts) => {
  await signIn()
  answer(body)
  expect(await getPage('/list', { params: { limit: 2 } })).toEqual({ rows, page: 1, ...counts })
})

test('a list is read to its end, also where the server gives fewer rows than it was asked for', async () => {
  await signIn()
  for (const data of [[1, 2], [3, 4], [5]]) answer({ data, total: 5 })
  expect(await getList('/list', { params: { limit: 100 } })).toEqual([1, 2, 3, 4, 5])
  expect(requests('get', '/list').map(({ query }) => query)).toEqual([
    { limit: '100' },
    { limit: '100', page: '2' },
    { limit: '100', page: '3' },
  ])
})

test('where the last page has lost its last record, the one before is read', async () => {
  await signIn()
  answer({ data: [], pagination: { page: 3, total: 4, totalPages: 2 } })
  answer({ data: rows, pagination: { page: 2, total: 4, totalPages: 2 } })
  const params = { search: 'nur’aini ', limit: 2, page: 3 }
  expect(await getPage('/list', { params })).toEqual({ rows, page: 2, pages: 2, total: 4 })
  expect(requests('get', '/list').at(-1)!.query).toEqual({ search: "nur'aini", limit: '2', page: '2' })
})

test('a list whose second page is empty is whole with the first, whatever is counted', async () => {
  await signIn()
  for (const data of [rows, []]) answer({ data, total: 900 })
  expect(await getList('/list', { params: { limit: 2 } })).toEqual(rows)
  expect(requests('get', '/list')).toHaveLength(2)
})

test('a server that turns no pages is asked for all at once', async () => {
  await signIn()
  for (const data of [rows, rows, [...rows, { id: 'c' }]]) answer({ data, total: 3 })
  expect(await getList('/list', { params: { limit: 2 } })).toHaveLength(3)
  expect(requests('get', '/list').at(-1)!.query).toEqual({ limit: '3' })
})

const records = Array.from({ length: 230 }, (_, id) => ({ id: `${id}`, seen: 0 }))

/** How a server that counts nothing answers. */
const servers = {
  'gives as many as it is asked for': ({ limit }) => records.slice(0, limit),
  'counts what it sends alone': ({ limit }) => records.slice(0, limit),
  'turns pages, and no more than 100 at once': ({ page, limit }) => cutInto(Math.min(100, limit), page),
  'refuses to give more than 100': ({ page, limit }) => (limit > 100 ? undefined : cutInto(limit, page)),
  'gives all, whatever it is asked for': () => records,
  'gives 100, and never another': () => records.slice(0, 100),
} satisfies Record<string, (paging: { page: number; limit: number }) => typeof records | undefined>

const cutInto = (size: number, page: number) => records.slice((page - 1) * size, page * size)

test.each(Object.entries(servers))('a list is read as far as it goes from a server that %s', async (name, give) => {
  let requests = 0
  const read = async (paging: { page: number; limit: number }) => {
    requests++
    const given = give(paging)
    if (!given) throw new Failure('limit', { isRefusal: true, status: 400 })
    // The same records may look otherwise the next time.
    const found = given.map((row) => ({ ...row, seen: requests }))
    return { rows: found, page: 1, pages: 1, total: found.length, isUncounted: !name.startsWith('counts') }
  }
  const all = await allPages(read, 100)
  expect(all.map(({ id }) => id)).toEqual(records.slice(0, name.endsWith('another') ? 100 : 230).map(({ id }) => id))
  expect(requests).toBeLessThan(6)
})
