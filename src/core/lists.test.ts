/*
 * Checks that lists are found in answers of many shapes, that their pages are counted, and that
 * all pages are joined without gaps or repeats. Prepared answers under `/list` are used up one per
 * request, so their order in a table is the order in which the pages are read.
 */
import { answerOnce, requests, signIn } from '@tests/app'
import { expect, test } from 'vitest'

import { extractListFromResponse, getList, getPage } from './lists'

const rows = [{ id: 'a' }, { id: 'b' }]

// A `null` in one of the places searched counts as an empty list, but only after no place has
// given an array.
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

// None of these holds an array or a `null`, so the search throws instead of returning no rows.
test.each([{}, { data: {} }, { data: { data: 'x' } }, { data: 'x' }])('%j is no empty list', async (body) => {
  await signIn()
  answer(body)
  await expect(getList('/list')).rejects.toThrow('tidak berisi daftar')
})

// With a limit of 2, a total of 7 gives 4 pages, unless the answer states its own page count.
// Without a total, the two rows fill the page, and one more is assumed: 3 / 2 rounds up to 2
// pages.
test.each([
  // A full page without a total may have a next one.
  [{ data: rows }, { total: 2, pages: 2 }],
  [
    { data: rows, meta: { total: 7, totalPages: 5 } },
    { total: 7, pages: 5 },
  ],
  [{ data: { list: rows, pagination: { total: 7, total_pages: 5 } } }, { total: 7, pages: 5 }],
  [
    { data: rows, pagination: { totalItems: 7, totalPages: 4 } },
    { total: 7, pages: 4 },
  ],
  [
    { data: rows, meta: { total: 7, limit: 2 } },
    { total: 7, pages: 4 },
  ],
  [{ data: { list: rows, pagination: { total: 7, page: 2 } } }, { total: 7, pages: 4, page: 2 }],
  [{ data: { items: rows, total: 7 } }, { total: 7, pages: 4 }],
  [
    { data: rows, total: 7 },
    { total: 7, pages: 4 },
  ],
])('%j is counted', async (body, counts) => {
  await signIn()
  answer(body)
  expect(await getPage('/list', { params: { limit: 2 } })).toEqual({ rows, page: 1, ...counts })
})

// The two rows of the first page set the page size, not the limit of 100: 5 / 2 gives three pages.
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

// In the second case pages 2 and 3 repeat the first row, so the list is read again with the total,
// 5, as its limit: four requests. In the third, a full page without a total leads to a second
// request with ten times the limit, 20, which returns five rows and ends the reading.
test.each([
  ['a total, but no limit', undefined, [[1, 2], [3, 4], [5]], { total: 5 }],
  [
    'a total, but no pages',
    2,
    [
      [1, 2],
      [1, 2],
      [1, 2],
      [1, 2, 3, 4, 5],
    ],
    { total: 5 },
  ],
  [
    'neither total nor pages',
    2,
    [
      [1, 2],
      [1, 2, 3, 4, 5],
    ],
    {},
  ],
])('a list with %s is read whole, and once', async (_name, limit, answers, paging) => {
  await signIn()
  for (const data of answers) answer({ data, ...paging })
  expect(await getList('/list', { params: { limit } })).toEqual([1, 2, 3, 4, 5])
  expect(requests('get', '/list')).toHaveLength(answers.length)
})

// An empty page beyond the page count makes `getPage` ask again for the last page, and the result
// carries that page's number.
test('where the last page has lost its last record, the one before is read', async () => {
  await signIn()
  const { pages } = await getPage('/academic/kelas', { params: { limit: 10 } })
  const { rows: last, page } = await getPage('/academic/kelas', { params: { limit: 10, page: pages + 1 } })
  expect(page).toBe(pages)
  expect(last.length).toBeGreaterThan(0)
})
