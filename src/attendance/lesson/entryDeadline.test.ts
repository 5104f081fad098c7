/*
 * Checks how far a school assembly puts off the time a teacher is due in class, and how late he
 * then is. The weekday is passed in as SENIN, so the cases do not hang on the day they run.
 */
import { expect, test } from 'vitest'

import { computeTeacherEntryDeadline, minutesOf } from './entryDeadline'

const lesson = { jam_mulai: '07:00', jam_selesai: '08:30', kelas_id: 'x-1' }
const assembly = {
  id: 'apel',
  nama: 'Apel Pagi',
  jenis_kegiatan: 'APEL',
  aktif: true,
  hari: 'senin, KAMIS',
  target_semua_kelas: true,
  waktu_mulai: '06:45',
  waktu_selesai: '07:15',
}

// The last two columns are the deadline and the minutes late. At 07:20 the assembly's 07:15 gives
// 5, the lesson's own 07:00 gives 20, and 07:30 gives 0 instead of a negative number.
test.each([
  ['the assembly runs into the lesson', [assembly], '07:20', '07:15', 5],
  ['it is still going on', [assembly], '07:10', '07:15', 0],
  ['the later end counts', [assembly, { ...assembly, waktu_selesai: '07:30' }], '07:20', '07:30', 0],
  ['it ended last year', [{ ...assembly, berlaku_sampai: '2025-03-31T00:00:00Z' }], '07:20', '07:00', 20],
  ['it is on another day', [{ ...assembly, hari: ['SELASA'] }], '07:20', '07:00', 20],
  ['it ends the school day', [{ ...assembly, nama: 'Apel  Sore' }], '07:20', '07:00', 20],
  ['it begins after the lesson', [{ ...assembly, waktu_mulai: '08:40', waktu_selesai: '09:00' }], '07:20', '07:00', 20],
  [
    'it is for other classes',
    [{ ...assembly, target_semua_kelas: false, target_kelas_ids: ['x-2'] }],
    '07:20',
    '07:00',
    20,
  ],
  ['it names no class', [{ ...assembly, target_semua_kelas: false, target_kelas_ids: [] }], '07:20', '07:15', 5],
])('a teacher is expected by: %s', (_, activities, now, deadline, menit) => {
  expect(computeTeacherEntryDeadline(lesson, activities, minutesOf(now)!, 'SENIN')).toMatchObject({ deadline, menit })
})
