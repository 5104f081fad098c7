/*
 * Pins down the attendance rules and the cleaning of days and months with small literal inputs,
 * calling the functions directly. The cases cover bare or mixed input: lower-case codes, entries
 * without a day around them, and a month given as a plain array.
 */
import { expect, test } from 'vitest'

import { cleanDay, cleanMonth } from './dayEntries'
import { attendancePoints, computeAttendanceGamification } from './rules'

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
  // ALPA ends the run before it, MINGGU and LIBUR neither add nor break, so TERLAMBAT and the
  // lower-case `hadir` make 2.
  const days = ['HADIR', 'ALPA', 'TERLAMBAT', 'MINGGU', 'LIBUR', 'hadir'].map((status, n) => ({
    status,
    tanggal: `2026-07-0${n + 1}`,
  }))
  expect(computeAttendanceGamification(days).streak).toBe(2)
  const counts = { HADIR: 20, TERLAMBAT: 2, SAKIT: 1, DISPEN: 1 }
  expect([attendancePoints(counts).total, attendancePoints(counts, 180).total]).toEqual([214, 180])
})

test('a day that comes as its entries alone still tells when somebody came and left', () => {
  const gate = { id: 'a', asal_gerbang: true, sesi_nama: 'Pintu Gerbang' }
  const rincian = [
    { ...gate, status: 'TERLAMBAT', waktu_tap: '2026-12-21T00:10:00.000Z' },
    { ...gate, status: 'PULANG', waktu: '15:05' },
  ]
  // The tap at 00:10 UTC must come out as 07:10, seven hours on, while `15:05` stays as it is.
  const day = cleanDay({ rincian }, '2026-12-21')
  expect(day).toMatchObject({ status: 'TERLAMBAT', jam_masuk: '07:10', jam_pulang: '15:05' })
  expect(day.rincian[0]).toMatchObject({ waktu: '07:10', jenis_kegiatan: 'Pintu Gerbang' })
})

test('a month that comes as its days alone is counted by them', () => {
  // LIBUR and null raise no count, yet stay in `detail`, hence its length of 5.
  const days = ['ALPA', 'alpa', 'TEPAT_WAKTU', 'LIBUR', null].map((status) => ({ status }))
  for (const month of [days, { detail: days }])
    expect(cleanMonth(month, '2026-12')).toMatchObject({ HADIR: 1, ALPA: 2, SAKIT: 0, detail: { length: 5 } })
})
