/*
 * Checks that the master book shows a pupil's class as it was in the year asked for, and leaves
 * newcomers out of years before they came. The clock is set first, because entry and listing both
 * depend on today's date.
 */
import { expect, test, vi } from 'vitest'

import { openTrial } from '../engine/trial.ts'

test('the master book of a past year names its own pupils, in the classes of then', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-12T05:00:00Z') }) // newcomers of the holidays wait
  const { ask, records } = openTrial()
  // Newest year first: `years[0]` is the current one and `years[1]` the one before it.
  const years = records.find('academic/tahun-pelajaran').sort((a, b) => b.tahun.localeCompare(a.tahun))
  const [pupil] = records.find('academic/siswa', { kelas_id: 'xi-pplg-1', status: 'AKTIF' })
  const { data: newcomer } = await ask('tu', 'POST', 'academic/siswa', { nama_siswa: 'Ani', kelas_id: 'xi-pplg-1' })
  const listed = async (query: string) => {
    const { data } = await ask('tu', 'GET', `academic/buku-induk?limit=2000&${query}`)
    return new Map((data as { id: string; Kelas: object }[]).map(({ id, Kelas }) => [id, Kelas]))
  }
  // A pupil now in XI PPLG 1 must be found by the class of a year ago, X PPLG 1.
  const before = await listed(`tahun_pelajaran_id=${years[1]!.id}&kelas_id=x-pplg-1`)
  expect(before.get(pupil!.id)).toEqual({ nama_kelas: 'X PPLG 1' })
  expect((await listed(`tahun_pelajaran_id=${years[1]!.id}`)).has(newcomer.id)).toBe(false)
  expect((await listed(`tahun_pelajaran_id=${years[0]!.id}`)).get(newcomer.id)).toEqual({ nama_kelas: 'XI PPLG 1' })
  expect((await listed('')).size).toBeGreaterThan(1300)
})
