/*
 * Runs `readAll` and `readPage` against small fake servers that ignore a filter, know more than
 * their rows show, hide their totals or break. Answers about a server are remembered by its reader
 * function, so each test defines its own and starts afresh.
 */
import { expect, test } from 'vitest'

import { readAll, readPage } from './narrowing'
import { pageOf, type ListFilter } from './records'
import { Failure } from './request'

type Filter = ListFilter & { siswa_id?: string; status?: string; startDate?: string }

const visit = (siswa_id: string, status: string, tanggal: string) => {
  return { siswa_id, status, tanggal, Siswa: { nama_siswa: `${siswa_id} Putri Lestari`, nis: '1' } }
}
const visits = [visit('Ani', 'PROSES', '2026-07-20'), visit('Budi', 'SELESAI', '2026-07-10')]

test.each<[Filter]>([
  [{ siswa_id: 'Budi' }],
  [{ status: 'SELESAI' }],
  [{ search: 'lestari budi' }],
  [{ siswa_id: 'Budi', status: 'SELESAI' }],
])('where the server does not know %o, it is done here', async (filter) => {
  // Only paging is honoured here. With limit 1 the first page holds Ani, so Budi is found only by
  // reading the whole list.
  const ignorant = async ({ page = 1, limit = 10 }: Filter) => pageOf<(typeof visits)[number]>({ page, limit })(visits)
  expect(await readAll(ignorant, filter)).toEqual([visits[1]])
  expect(await readPage(ignorant, { ...filter, page: 1, limit: 1 })).toMatchObject({ rows: [visits[1]], total: 1 })
})

test('what a server has found stays found, also where its rows do not tell why, and it has no others', async () => {
  // No text in Budi's row mentions 0098, yet it must stay: asked for an id that no record has,
  // this server finds 0 instead of 1, which shows that it knows `search`.
  const read = async ({ search }: Filter) =>
    pageOf<(typeof visits)[number]>({ page: 1, limit: 10 })(!search || search === '0098' ? visits.slice(1) : [])
  expect(await readAll(read, { search: '0098' })).toEqual([visits[1]])
  expect((await readPage(read, { search: '0098' })).rows).toEqual([visits[1]])
})

test('a first page that looks right does not hide that the server left the others in', async () => {
  const list = [visits[0]!, visits[0]!, visits[1]!]
  const ignorant = async ({ page = 1, limit = 10 }: Filter) => pageOf<(typeof visits)[number]>({ page, limit })(list)
  // The one row shown is PROSES, but the server counts 3. It still counts 3 for an impossible
  // status, so all are read and 2 remain.
  expect(await readPage(ignorant, { status: 'PROSES', page: 1, limit: 1 })).toMatchObject({ total: 2 })
})

test('later pages are reached, also where the server does not tell how many there are', async () => {
  async function silent(filter: Filter) {
    const list = pageOf<(typeof visits)[number]>({ page: 1, limit: 10, ...filter })(visits)
    return { ...list, pages: 1, total: list.rows.length, isUncounted: true }
  }
  for (const page of [1, 2]) {
    const shown = { rows: [visits[page - 1]], page, pages: 2, total: 2 }
    expect(await readPage(silent, { page, limit: 1 })).toEqual(shown)
  }
})

test('whether a server knows a filter is asked once, and not again if it breaks over the question', async () => {
  let requests = 0
  async function read({ status, page = 1, limit = 10 }: Filter) {
    requests++
    if (status !== 'PROSES') throw new Failure('', { isRefusal: false, status: 500 })
    return pageOf<(typeof visits)[number]>({ page, limit })([visits[0]!, visits[0]!])
  }
  for (const page of [1, 2]) {
    expect(await readPage(read, { status: 'PROSES', page, limit: 1 })).toMatchObject({ page, total: 2 })
  }
  // Page 1, the question that fails with 500, and page 2. The failure counts as knowing the
  // filter, so page 2 does not ask again.
  expect(requests).toBe(3)
})
