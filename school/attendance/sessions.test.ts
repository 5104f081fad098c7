import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'

test('a teacher opens the present lesson once and takes the attendance, and nobody else does', async () => {
  const { ask } = openTrial()
  const sessions = 'attendance/sesi-absensi'
  const today = await ask('guru', 'GET', `${sessions}?guru_id=guru-guru&include_scheduled=true&summary=true`)
  const lesson = today.data.find((one: { isReadyToOpen: boolean }) => one.isReadyToOpen)
  const { data: opened } = await ask('guru', 'POST', sessions, { jadwal_kbm_id: lesson.jadwal_kbm_id })
  expect(await ask('guru', 'POST', sessions, { jadwal_kbm_id: lesson.jadwal_kbm_id })).toMatchObject({ status: 409 })

  const { data: pupils } = await ask('guru', 'GET', `${sessions}/${opened.id}/attendance`)
  const tap = { siswa_id: pupils[0].siswa_id, status: 'TERLAMBAT' }
  expect(await ask('piket', 'POST', `${sessions}/${opened.id}/tap-siswa`, tap)).toMatchObject({ status: 403 })
  await ask('guru', 'POST', `${sessions}/${opened.id}/tap-siswa`, tap)
  const { data } = await ask('guru', 'GET', `${sessions}/${opened.id}`)
  expect(data).toMatchObject({ isLive: true, summary: { TERLAMBAT: 1, total: pupils.length } })
})
