import { expect, test, vi } from 'vitest'

import { allPages, chosen, fill } from './records'
import type { List } from './request'

test('a list is read to its end, also where the server gives fewer rows than it was asked for', async () => {
  const rows = Array.from({ length: 250 }, (_, id) => id)
  const read = vi.fn<(page: number) => Promise<List<number>>>(async (page) => ({
    rows: rows.slice((page - 1) * 100, page * 100),
    page,
    pages: 1, // not every server counts them
    total: rows.length,
  }))
  expect(await allPages(read)).toEqual(rows)
  expect(read).toHaveBeenCalledTimes(3)
  read.mockResolvedValue({ rows: [], page: 1, pages: 0, total: 0 })
  expect(await allPages(read)).toEqual([])
  expect(read).toHaveBeenCalledTimes(4)
})

test('only what was chosen narrows a list, and "no" is a choice', () => {
  expect(chosen({ a: 'ALL', b: '', c: undefined, d: null, e: false, f: 'x' })).toEqual({ e: false, f: 'x' })
})

test('a record gets the fields and counts it lacks', () => {
  type Row = { id: string; nama: string; kode: string | null; _count: { Kelas: number; Siswa: number } }
  const blank = { nama: '', kode: null, _count: { Kelas: 0, Siswa: 0 } }
  expect(fill<Row>({ id: '1', nama: null, _count: { Kelas: 2 } }, blank)).toEqual({
    id: '1',
    nama: '',
    kode: null,
    _count: { Kelas: 2, Siswa: 0 },
  })
})
