import { expect, test } from 'vitest'

import { readAll, readPage } from './narrowing'
import { pageOf, type ListFilter } from './records'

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
  const ignorant = async ({ page = 1, limit = 10 }: Filter) => pageOf<(typeof visits)[number]>({ page, limit })(visits)
  expect(await readAll(ignorant, filter)).toEqual([visits[1]])
  expect(await readPage(ignorant, { ...filter, page: 1, limit: 1 })).toMatchObject({ rows: [visits[1]], total: 1 })
})

test('what a server has found stays found, also where its rows do not tell why, and it has no others', async () => {
  const read = async ({ search }: Filter) =>
    pageOf<(typeof visits)[number]>({ page: 1, limit: 10 })(!search || search === '0098' ? visits.slice(1) : [])
  expect(await readAll(read, { search: '0098' })).toEqual([visits[1]])
  expect((await readPage(read, { search: '0098' })).rows).toEqual([visits[1]])
})
