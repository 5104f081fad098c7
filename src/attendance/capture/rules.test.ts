/*
 * Checks `normalizeKbmSession` at its two extremes: a bare timetable entry that must be filled
 * with defaults, and an opened lesson whose values come from nested records.
 */
import { expect, test } from 'vitest'

import { normalizeKbmSession } from './rules'

// The `sched_` prefix alone makes this lesson virtual.
test('a lesson from the timetable, without anything but its hours', () => {
  expect(normalizeKbmSession({ id: 'sched_7', jam_mulai: '07:00' })).toMatchObject({
    jam_mulai: '07:00',
    jam_selesai: '??:??',
    kelas_nama: '-',
    guru_status: 'BELUM_TAP',
    is_virtual: true,
    summary: { hadir: 0, total: 0 },
  })
})

test('an open lesson by the clock of the school, in which who comes late is present', () => {
  const session = normalizeKbmSession({
    id: '7',
    waktu_mulai: '2026-12-26T00:15:00Z',
    AbsenGuru: [{ status: 'HADIR', foto_bukti: 'a.jpg' }],
    _summary: { HADIR: 20, TERLAMBAT: 3, total: 30, isLive: true },
    status: 'SELESAI',
  })
  // 00:15 UTC reads as 07:15 at UTC+7, and 20 present plus 3 late give 23. `ALPA` was not sent, so
  // it falls back to 0.
  expect(session).toMatchObject({
    jam_mulai: '07:15',
    guru_status: 'HADIR',
    foto_kegiatan: 'a.jpg',
    is_virtual: false,
    isLive: true,
    isFinished: true,
    summary: { hadir: 23, total: 30, ALPA: 0 },
  })
})
