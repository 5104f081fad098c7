/*
 * Checks the rules on sessions built by `normalizeKbmSession`, and the trend on small figures that
 * can be followed by hand.
 */
import { expect, test } from 'vitest'

import { normalizeKbmSession } from '@/attendance/lesson/rules'

import { attendanceTrendOf, classifySesiCategory, healthScoreOf, isTaught } from './rules'

// In the first case a word in the activity's name outranks the kind `KBM`.
test.each([
  [{ jenis_kegiatan: 'KBM', JadwalKegiatan: { nama: 'Latihan Taruna' } }, 'KETARUNAAN'],
  [{ mapel_nama: 'Apel pagi' }, 'APEL'],
  [{ jenis_kegiatan: 'PEMBIASAAN' }, 'NON_KBM'],
  [{ jadwal_kegiatan_id: 'j' }, 'NON_KBM'],
  [{}, 'KBM'],
])('%j is %s', (raw, category) => {
  expect(classifySesiCategory(normalizeKbmSession({ id: 's', ...raw }))).toBe(category)
})

test.each([
  [{}, true],
  [{ jenis_kegiatan: 'KBM_PENUGASAN' }, true],
  [{ jenis_kegiatan: 'PROJEK', mapel_id: 'm' }, true],
  [{ jenis_kegiatan: 'UPACARA' }, false],
  [{ jadwal_kegiatan_id: 'j' }, false],
])('%j is a lesson in the report of the day: %s', (raw, expected) => {
  expect(isTaught(normalizeKbmSession({ id: 's', ...raw }))).toBe(expected)
})

test('lessons still to come do not count against the health', () => {
  // The opened lesson and the overdue one are due, so 1 of 2 gives 50. The third alone leaves
  // nothing due, hence undefined rather than 0.
  const day = [{ id: 's' }, { id: 'sched_1', isOverdue: true }, { id: 'sched_2', isUpcoming: true }]
  expect(healthScoreOf(day.map(normalizeKbmSession))).toBe(50)
  expect(healthScoreOf(day.slice(2).map(normalizeKbmSession))).toBeUndefined()
})

test('a trend is read from an envelope, and stays between 0 and 100', () => {
  // On day two 12 present exceed the total of 10, so 12 is divided by 12. On day four the 4 under
  // `Dispen` leave 6 of 6. Teachers get 0, as no total is given for them.
  const datasets = [
    { label: 'Hadir', data: [5, 12, 0, 6] },
    { label: 'Dispen', data: [0, 0, 0, 4] },
  ]
  const data = { labels: ['1', '2', '3', '4'], datasets }
  const trend = attendanceTrendOf({ data }, data, { total_siswa: 10 })
  expect(trend).toMatchObject({ Siswa: [50, 100, 0, 100], Guru: [0, 0, 0, 0] })
})

test('the trend of days before the graduates left counts them', () => {
  // Day one adds up to 100 students, more than 66, so the rate is 90 of 100. Day two adds up to
  // 65, so 66 stands and 60 of 66 gives 91.
  const datasets = Object.entries({ Hadir: [90, 60], Sakit: [5, 2], Izin: [3, 2], Alpa: [2, 1] })
  const data = { labels: ['1', '2'], datasets: datasets.map(([label, values]) => ({ label, data: values })) }
  expect(attendanceTrendOf(data, undefined, { total_siswa: 66 }).Siswa).toEqual([90, 91])
})
