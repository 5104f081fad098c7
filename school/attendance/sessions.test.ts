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

test('a scan after the tolerance is late and counts once; a mark by hand is never late', async () => {
  const { ask } = openTrial()
  const at = (minutes: number) => new Date(Date.now() + minutes * 60_000).toISOString()
  const lesson = { kelas_id: 'x-akl-1', guru_id: 'guru-guru', waktu_mulai: at(-40), waktu_selesai: at(40) }
  const { data: opened } = await ask('guru', 'POST', 'attendance/sesi-absensi', lesson)
  const address = `attendance/sesi-absensi/${opened.id}`
  const [one, other] = (await ask('guru', 'GET', `${address}/attendance`)).data
  const tap = (body: object) => ask('guru', 'POST', `${address}/tap-siswa`, { status: 'HADIR', ...body })
  expect(await tap({ rfid: one.siswa_id })).toMatchObject({ data: { status: 'TERLAMBAT' } })
  expect(await tap({ rfid: one.siswa_id })).toMatchObject({ status: 409 })
  expect(await tap({ siswa_akademik_id: other.siswa_id })).toMatchObject({ data: { status: 'HADIR' } })
  expect(await ask('guru', 'DELETE', address)).toMatchObject({ status: 403 })
})

test('the locator gives students no numbers', async () => {
  const { data } = await openTrial().ask('siswa', 'GET', 'attendance/posisi-guru?q=matematika')
  expect(data.length).toBeGreaterThan(0)
  expect(data.filter(({ no_hp }: { no_hp?: string }) => no_hp)).toEqual([])
})

test('approved leave stands on the roll, and a finished session stays finished', async () => {
  const { ask, records } = openTrial()
  const lesson = { kelas_id: 'x-akl-1', guru_id: 'guru-guru' }
  const { data: opened } = await ask('guru', 'POST', 'attendance/sesi-absensi', lesson)
  const address = `attendance/sesi-absensi/${opened.id}`
  const roll = async () => (await ask('guru', 'GET', `${address}/attendance`)).data
  const [{ siswa_id }] = await roll()
  const leaves = 'kurikulum/wali-kelas/permohonan-izin'
  const days = { tanggal_mulai: opened.tanggal, tanggal_selesai: opened.tanggal }
  records.put(leaves, { ...records.find(leaves)[0]!, ...days, siswa_id, tipe_izin: 'SAKIT', status: 'DISETUJUI' })
  expect((await roll())[0]).toMatchObject({ siswa_id, status: 'SAKIT' })

  await ask('guru', 'PUT', address, { status: 'SELESAI' })
  expect(await ask('guru', 'PUT', address, { status: 'BERLANGSUNG' })).toMatchObject({ status: 422 })
})

test('a delegated lesson names who stands in, and a class officer says nothing of the teacher', async () => {
  const { ask, records } = openTrial()
  const lessons = 'kurikulum/jadwal-kbm'
  for (const row of records.find(lessons, { kelas_id: 'xi-pplg-1' }))
    records.put(lessons, { ...row, guru_pelaksana_id: 'guru-piket' })
  const sessions = 'attendance/sesi-absensi'
  const { data } = await ask('petugas', 'GET', `${sessions}?kelas_id=xi-pplg-1&include_scheduled=true`)
  const lesson = data.find((one: { isReadyToOpen: boolean; isLive: boolean }) => one.isReadyToOpen || one.isLive)
  expect(lesson.guru_pengganti_nama).toBe(records.get('academic/guru', 'guru-piket')!.nama_guru)
  const status = (who: string) =>
    ask(who, 'PATCH', `${sessions}/${lesson.id}/absen-guru/guru-piket`, { status: 'ALPA' })
  expect([(await status('petugas')).status, (await status('piket')).status]).toEqual([403, 200])
})
