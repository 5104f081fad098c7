/*
 * Checks how loose status words become calendar marks, and that a gate tap leaves the lesson label
 * alone.
 */
import { expect, test } from 'vitest'

import { buildCalendar, buildTodayStatusLabels } from './rules'

test.each([
  [['HADIR', 'ALPA'], 'A'],
  [['TERLAMBAT', 'surat sakit'], 'S'],
  [['DISPEN'], ''],
  [['BELUM_HADIR', 'tidak hadir'], ''],
])('a day of %j is marked "%s"', (statuses, mark) => {
  const { blanks, cells } = buildCalendar({
    bulan: '2026-07',
    details: statuses.map((status) => ({ status, tanggal: '2026-07-01' })),
  })
  // 1 July 2026 is a Wednesday, so two blanks precede it in a week starting on Monday.
  expect([blanks, cells[0]!.mark]).toEqual([2, mark])
})

test('a tap at the gate is no lesson', () => {
  expect(
    buildTodayStatusLabels({ jamMasukDisplay: '06:55', totalSesiHariIni: 0, sesiHadirHariIni: 0 }).kbmStatusLabel,
  ).toBe('☕ Tidak Ada Sesi')
})
