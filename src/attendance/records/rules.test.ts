/*
 * Pins down the attendance rules with plain values and no rendered screen: levels, streaks and
 * points, the marks of the calendar, the label of today's lessons, and how a backfill merges
 * recorded days with edits.
 */
import { expect, test } from 'vitest'

import { buildCalendar, buildTodayStatusLabels } from '@/attendance/own/rules'
import { sumSemester } from '@/attendance/recap/rules'
import { exceptionsOf, planSessions, setStatus, withRecorded } from '@/attendance/staging/rules'

import { attendancePoints, computeAttendanceGamification } from './rules'

// A single violation point costs the top level at the same 95 percent, and 50 points bring a full
// 100 percent down to the level that 84 percent has without any.
test.each([
  [95, 0, 'Ksatria Kelvora'],
  [95, 1, 'Penjaga Disiplin'],
  [100, 50, 'Siswa Aktif'],
  [84, 0, 'Siswa Aktif'],
  [69, 0, 'Prajurit'],
])('%i percent with %i violation points is %s', (percent, points, level) => {
  expect(computeAttendanceGamification([], percent, points).level).toBe(level)
})

test('a streak passes over days without school, and points follow the counts unless a total is given', () => {
  // The dates run from 2026-07-01 to 2026-07-06; the single padded zero holds for up to nine days.
  const days = ['HADIR', 'ALPA', 'TERLAMBAT', 'MINGGU', 'LIBUR', 'hadir'].map((status, n) => ({
    status,
    tanggal: `2026-07-0${n + 1}`,
  }))
  // Counted back from the last day: `hadir` is one, LIBUR and MINGGU are passed over, TERLAMBAT is
  // two, and ALPA ends the streak before the first HADIR.
  expect(computeAttendanceGamification(days).streak).toBe(2)
  const counts = { HADIR: 20, TERLAMBAT: 2, SAKIT: 1, DISPEN: 1 }
  expect([attendancePoints(counts).total, attendancePoints(counts, 180).total]).toEqual([214, 180])
})

// All statuses of a row fall on the same day, where an absence outweighs a presence.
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
  // 1 July 2026 is a Wednesday, so a week that starts on Monday leaves two blanks before it.
  expect([blanks, cells[0]!.mark]).toEqual([2, mark])
})

test('a tap at the gate is no lesson', () => {
  expect(
    buildTodayStatusLabels({ jamMasukDisplay: '06:55', totalSesiHariIni: 0, sesiHadirHariIni: 0 }).kbmStatusLabel,
  ).toBe('☕ Tidak Ada Sesi')
})

test('a backfill cell has one status, and what the user set outlives a new check', () => {
  const student = { siswa_id: 'a', nama_siswa: 'Ani', nis: '1', nama_kelas: 'X' }
  const sessions = planSessions(['2024-08-05', '2024-08-04'], 'AUTO_SIKLUS')
  const recorded = [
    { ...student, status: 'SAKIT', dates: ['2024-08-05'] },
    { ...student, status: 'ALPA', dates: [] },
  ]
  // The edit touches only the PAGI session of a day that is recorded as SAKIT.
  const edited = setStatus(withRecorded({}, recorded), student, ['2024-08-05_PAGI'], 'HADIR')
  // The second check brings SAKIT back for SORE alone. The PAGI cell keeps HADIR, which is not
  // listed as an exception, and the ALPA record without dates adds nothing.
  expect(exceptionsOf(withRecorded(edited, recorded), sessions)).toEqual([
    { ...student, status: 'SAKIT', dates: ['2024-08-05_SORE'] },
  ])
})

test("late days count in the semester ledger's percentage", () => {
  const student = { siswa_id: 'a', nama_siswa: 'Ayu', nis: '1', total_poin: 0, dailyMap: {} }
  const month = { ...student, HADIR: 5, TERLAMBAT: 4, IZIN: 0, SAKIT: 0, ALPA: 1 }
  expect(sumSemester([[month], [month]])).toMatchObject([{ hadir: 10, alpa: 2, persentase: 90 }])
})
