/*
 * Plays a short school day through the API and checks which changes reach the activity log, newest
 * first.
 */
import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'

test('the log tells what staff have changed: a lesson’s attendance once, and no card at the gate', async () => {
  const { ask, records } = openTrial()
  const lesson = { kelas_id: 'x-akl-1', guru_id: 'guru-guru' }
  const { data: opened } = await ask('guru', 'POST', 'attendance/sesi-absensi', lesson)
  const [first, second] = records.find('academic/siswa', { kelas_id: 'x-akl-1', status: 'AKTIF' })
  // Both taps share teacher and session, hence one entry id: the second replaces the first.
  for (const { id } of [first!, second!])
    await ask('guru', 'POST', `attendance/sesi-absensi/${opened.id}/tap-siswa`, { siswa_id: id, status: 'HADIR' })
  await ask('gerbang', 'POST', 'attendance/gerbang/tap', { rfid: first!.no_rfid })
  await ask('tu', 'PUT', `academic/siswa/${first!.id}`, { kelas_id: 'x-akl-2' })
  await ask('siswa', 'PUT', 'users/me', { no_hp: '081200000000' })
  const { data } = await ask('admin', 'GET', 'activity-logs?limit=20')
  const codes = (data.logs as { action: string }[]).map(({ action }) => action).filter((code) => code !== 'USER_LOGIN')
  // The gate tap and the student's own edit leave no entry. Seeded entries date from yesterday or
  // before, so these three come first.
  expect(codes.slice(0, 3)).toEqual([
    'ACADEMIC_STUDENT_CLASS_CHANGED',
    'ATTENDANCE_MANUAL_INPUT',
    'ATTENDANCE_SESI_ABSENSI_CREATED',
  ])
})
