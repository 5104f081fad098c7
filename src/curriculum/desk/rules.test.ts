/*
 * Pins down the desk's rules for timetable clashes, hours by subject group, and totals read from
 * answers of differing shapes.
 */
import { expect, test } from 'vitest'

import { detectScheduleConflicts, extractTotalFromResponse, groupJpByKelompok } from './rules'

/**
 * The class defaults to the lesson's own id, so two lessons share only their teacher unless a
 * class is given.
 */
const lesson = (id: string, time: string, kelas_id = id) => ({
  id,
  kelas_id,
  guru_id: 'g',
  hari: 'SENIN',
  jam_mulai: time.slice(0, 5),
  jam_selesai: time.slice(6),
})

// Touching at 08:00 is no clash; one minute more is.
test.each([
  [[lesson('a', '07:00-08:00'), lesson('b', '08:00-09:00')], []],
  [[lesson('a', '07:00-08:01'), lesson('b', '08:00-09:00')], ['GURU']],
  [
    [lesson('a', '07:00-08:30', 'k'), lesson('b', '08:00-09:00', 'k')],
    ['GURU', 'KELAS'],
  ],
  [[lesson('a', '07:00-08:30'), { ...lesson('b', '08:00-09:00'), hari: 'SELASA' }], []],
])('clashes of timetable %#', (rows, types) =>
  expect(detectScheduleConflicts(rows).map(({ type }) => type)).toEqual(types),
)

test('hours are summed by group, however it is written', () => {
  const rows = ['NASIONAL', null, 'C1 Kejuruan', 'Muatan Lokal'].map((kelompok) => ({
    kelompok,
    tingkat: 10,
    jp_per_minggu: 2,
  }))
  // The missing group joins NASIONAL under UMUM, 2 + 2, while the vocational row is dropped
  // because the flag is false.
  expect(groupJpByKelompok(rows, false)).toEqual([
    { nama: 'UMUM', jp: 4 },
    { nama: 'MULOK', jp: 2 },
  ])
})

test.each([
  [{ total: 0, data: [1, 2] }, 0],
  [{ pagination: { total: 7 }, data: [1] }, 7],
  [{ data: { data: [1, 2, 3] } }, 3],
  ['text', 0],
])('%o counts %i', (answer, total) => expect(extractTotalFromResponse(answer)).toBe(total))
