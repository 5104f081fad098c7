/*
 * Runs two stories through the requests of a trial school: a leave from application to approval,
 * and attendance entered afterwards by a homeroom teacher. Both act under several roles in turn
 * and compare what different addresses answer about the same student.
 */
import { expect, test } from 'vitest'

import { addDays, today } from '../../engine/clock.ts'
import { openTrial } from '../../engine/trial.ts'

const me = 'siswa-0642'
const leaves = 'kurikulum/wali-kelas/permohonan-izin'

test("approved leave shows in every view of a student's month, and students read only themselves", async () => {
  const { ask } = openTrial()
  const { data: leave } = await ask('siswa', 'POST', leaves, {
    jenis: 'IZIN',
    tanggalMulai: today(),
    tanggalSelesai: today(),
    alasan: 'Acara',
  })
  // A teacher without the homeroom role is refused first, so the approval that follows is what
  // puts the leave into the month.
  expect((await ask('guru', 'PATCH', `${leaves}/${leave.id}/status`, { status: 'DISETUJUI' })).status).toBe(403)
  await ask('walikelas', 'PATCH', `${leaves}/${leave.id}/status`, { status: 'DISETUJUI' })

  const row = (await ask('walikelas', 'GET', 'attendance/rekap/kelas/xi-pplg-1/bulanan')).data.find(
    ({ siswa_id }: { siswa_id: string }) => siswa_id === me,
  )
  const { HADIR, IZIN, total_poin } = row
  expect(row.dailyMap[Number(today().slice(8))]).toBe('I')
  // The class row serves as the yardstick: the student's own figures and his place in the ranking
  // must agree with it.
  expect((await ask('siswa', 'GET', 'attendance/me/stats')).data).toMatchObject({ HADIR, IZIN, total_poin })
  expect((await ask('siswa', 'GET', 'attendance/leaderboard/siswa')).data).toContainEqual(
    expect.objectContaining({ is_me: true, total_poin }),
  )
  // The address names another student, yet the answer carries the number of the asking one.
  expect((await ask('siswa', 'GET', 'attendance/rekap/siswa/siswa-0001/tracking')).data.siswa.nis).toBe(row.nis)
})

test('a backfill writes only for its own class, and the guard locks the staging', async () => {
  const { ask, upload, records } = openTrial()
  const date = addDays(today(), -3)
  const fill = (studentId: string) =>
    ask('walikelas', 'POST', 'attendance/backfill/execute', {
      kelasId: 'xi-pplg-1',
      dateList: [date],
      students: [{ studentId, statusMap: { [date]: 'DISPEN' } }],
    })
  // The first student is refused with 422, the second belongs to the class and is written.
  expect([(await fill('siswa-0001')).status, (await fill(me)).status]).toEqual([422, 200])
  expect((await ask('siswa', 'GET', `attendance/me?tanggal=${date}`)).data.status).toBe('DISPEN')
  expect((await upload('walikelas', 'attendance/backfill/preview', [['Nama']])).status).toBe(422)

  const guard = (who: string) => ask(who, 'PUT', 'attendance/staging/guard-status', { enabled: false })
  expect([(await guard('kesiswaan')).status, (await guard('admin')).status]).toEqual([403, 200])
  const [ready] = records.find('attendance/staging', { status: 'READY' })
  // The administrator has just switched `enabled` to false, so even a sheet that is READY answers
  // 409.
  expect((await ask('kesiswaan', 'POST', `attendance/staging/${ready!.id}/sync`)).status).toBe(409)
})
