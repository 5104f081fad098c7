/*
 * Checks on small made-up rows how recap rows are added up: over months by `sumSemester`, within
 * one month by `joinClasses`.
 */
import { expect, test } from 'vitest'

import { joinClasses, sumSemester } from './rules'

const student = { siswa_id: 'a', nama_siswa: 'Ayu', nis: '1', total_poin: 0, dailyMap: {} }
const month = { ...student, HADIR: 5, TERLAMBAT: 4, IZIN: 0, SAKIT: 0, ALPA: 1 }

test('late days are summed for the semester ledger, where they have no column', () => {
  expect(sumSemester([[month], [month]])).toMatchObject([{ hadir: 10, alpa: 2, terlambat: 8 }])
})

test('who changes classes within a month is one student of the major', () => {
  const [before, after] = [{ 1: 'H' }, { 2: 'S' }].map((dailyMap) => ({ ...month, dailyMap }))
  const other = { ...month, siswa_id: 'b' }
  const joined = { ...month, HADIR: 10, TERLAMBAT: 8, ALPA: 2, dailyMap: { 1: 'H', 2: 'S' } }
  // The other student stands between the two halves, so the joined row must take the place of the
  // first.
  expect(joinClasses([before!, other, after!])).toEqual([joined, other])
})
