/*
 * Checks what happens to pupils, posts, lessons and dates when a school year or semester is begun,
 * corrected, moved or deleted. Each test opens its own trial and works mainly through requests:
 * with ask under a login name, or with send and the token of a school that still has to create its
 * first year. Where no request is at hand for a situation, rows are put straight into the store,
 * and results are often read there too. The order of the requests is the point of many tests,
 * since a period that is begun changes what the next request meets.
 */
import { expect, test, vi } from 'vitest'

import type { Row } from '../engine/store.ts'
import { openTrial } from '../engine/trial.ts'
import { principalInChart } from '../platform/principal.ts'
import { homeroomTeachers } from './classes.ts'

test('a semester brings its year along, and pupils who were promoted begin it', async () => {
  const { ask, school } = openTrial()
  const records = school.store.of('cakrawala')
  // The seed has to hold a year that is not active and has a semester, as only the semester is
  // named in the request below.
  const [year] = records.find('academic/tahun-pelajaran', { is_active: false })
  const [semester] = records.find('academic/semester', { tahun_pelajaran_id: year!.id })
  // Put takes a whole row, so the pupil's other fields are spread in and the status alone differs.
  records.put('academic/siswa', { ...records.get('academic/siswa', 'siswa-0001')!, status: 'NAIK' })

  await ask('kurikulum', 'PUT', `academic/semester/${semester!.id}/activate`)
  const running = (kind: 'academic/semester' | 'academic/tahun-pelajaran') =>
    records.find(kind, { is_active: true }).map(({ id }) => id)
  // The lists are compared whole, so a former semester or year that stayed active beside the new
  // one would fail here as well.
  expect([running('academic/semester'), running('academic/tahun-pelajaran')]).toEqual([[semester!.id], [year!.id]])
  expect(records.get('academic/siswa', 'siswa-0001')).toMatchObject({ status: 'AKTIF' })
})

test('a period that was begun by mistake leaves neither its classes nor its principal behind', async () => {
  // Only Date is faked; timers stay real, so the awaited requests can go on while the calendar
  // stands still.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-12T03:00:00Z') })
  const { ask, records } = openTrial()
  const add = async (path: string, body: object) => (await ask('admin', 'POST', `academic/${path}`, body)).data
  const begin = ({ id }: { id: string }) => ask('admin', 'PUT', `academic/semester/${id}/activate`)
  const [odd] = records.find('academic/semester', { is_active: true })
  const { tahun_pelajaran_id } = odd!
  const even = await add('semester', { nama_semester: 'Genap', tahun_pelajaran_id })
  const next = await add('tahun-pelajaran', { tahun: '2027/2028' })
  const later = await add('semester', { nama_semester: 'Ganjil', tahun_pelajaran_id: next.id })
  // Goes forward to the second semester and to the next year, then back to where it started. Both
  // later periods have thus been begun once already when the changes below are made.
  for (const semester of [even, later, odd!]) await begin(semester)

  // The move comes after the mistaken beginnings. A class remembered from those, x-akl-1, would
  // show up again if beginning the periods a second time restored it.
  const [siswa] = records.find('academic/siswa', { kelas_id: 'x-akl-1', status: 'AKTIF' })
  await ask('kurikulum', 'PUT', `academic/siswa/${siswa!.id}`, { kelas_id: 'x-akl-2' })
  // No year is named, so assign files the appointment under the active year, which is the one
  // returned to, and has it start on the faked day, 2026-10-12.
  await add('struktur-organisasi/kepala_sekolah/guru', { guru_id: 'guru-010' })
  vi.setSystemTime(new Date('2027-07-19T03:00:00Z'))
  // The same two semesters begin again, now in their turn, and the pupil is looked up after each,
  // so that a relapse in the first is not hidden by the second.
  for (const semester of [even, later]) {
    await begin(semester)
    expect(records.get('academic/siswa', siswa!.id)).toMatchObject({ kelas_id: 'x-akl-2' })
  }
  // By now 2027/2028 is running, while the settings are asked for a semester of the year before:
  // the name must be that of the principal appointed in that year.
  const { data } = await ask('admin', 'GET', `rapor/pengaturan?semester_id=${even.id}`)
  expect(data.kepsek_nama).toBe(records.get('academic/guru', 'guru-010')!.nama_guru)
})

// The literal types kept by "as const" let the same string serve as a record kind and as a request
// path.
test.each(['academic/semester', 'academic/tahun-pelajaran'] as const)(
  '%s: the active one ends only when another begins',
  async (kind) => {
    const { ask, records } = openTrial()
    const active = () => records.find(kind, { is_active: true })
    const [before] = active()
    expect((await ask('admin', 'PUT', `${kind}/${before!.id}`, { ...before, is_active: false })).status).toBe(409)
    // Beyond the 409, the row must be unchanged and still the sole active one.
    expect(active()).toEqual([before])
  },
)

test('a new school that began with the wrong semester keeps its students', async () => {
  const { login, send, school } = openTrial()
  const { token } = (await login('admin@sekolah2.test')).data
  const add = async (path: string, body: object) => (await send(token, 'POST', `academic/${path}`, body)).data
  const year = await add('tahun-pelajaran', { tahun: '2026/2027' })
  const semester = { tahun_pelajaran_id: year.id, is_active: true }
  // Saved with is_active, the semester begins at once, without a separate activate request.
  const odd = await add('semester', { ...semester, nama_semester: 'Ganjil' })
  const { id: kelas_id } = await add('kelas', { nama_kelas: 'VII A', tingkat: 7 })
  const enter = (nis: string) => add('siswa', { nama_siswa: `Siswa ${nis}`, nis, jenis_kelamin: 'P', kelas_id })
  await enter('7001')
  // A second semester is saved as active while 7001 is already enrolled, and 7002 enters during
  // it. The return to the first one therefore meets a pupil from either side of the change.
  await add('semester', { ...semester, nama_semester: 'Genap' })
  await enter('7002')
  await send(token, 'PUT', `academic/semester/${odd.id}/activate`)
  // Counting by status matters: a pupil whose row survived but was no longer AKTIF would be
  // missing from the two.
  expect(school.store.of('samudra').find('academic/siswa', { status: 'AKTIF' })).toHaveLength(2)
})

test('a semester that moves to the year that was meant takes its assignments along', async () => {
  const { login, send } = openTrial()
  const { token } = (await login('admin@sekolah2.test')).data
  const add = async (path: string, body: object) => (await send(token, 'POST', path, body)).data
  const [wrong, meant] = [
    await add('academic/tahun-pelajaran', { tahun: '2025/2026' }),
    await add('academic/tahun-pelajaran', { tahun: '2026/2027' }),
  ]
  const semester = { nama_semester: 'Ganjil', is_active: true }
  const { id } = await add('academic/semester', { ...semester, tahun_pelajaran_id: wrong.id })
  const mapel = await add('academic/mapel', { nama_mapel: 'Matematika' })
  const guru = await add('academic/guru', { nama_guru: 'Siti' })
  // The assignment names neither year nor semester, so it depends on the period running at this
  // moment, which still lies in 2025/2026.
  await add('kurikulum/guru-mapel', { guru_id: guru.id, mapel_id: mapel.id })
  await send(token, 'PUT', `academic/semester/${id}`, { ...semester, tahun_pelajaran_id: meant.id })
  // The semester keeps its id through the move. Asking for that id together with the meant year
  // finds the assignment only if its own year was changed too.
  const listed = await send(token, 'GET', `kurikulum/guru-mapel?tahun_pelajaran_id=${meant.id}&semester_id=${id}`)
  expect(listed.data).toHaveLength(1)
})

test('what a new school has assigned before its first semester belongs to that one', async () => {
  const { login, send } = openTrial()
  const { token } = (await login('admin@sekolah2.test')).data
  const add = async (path: string, body: object) => (await send(token, 'POST', path, body)).data
  const mapel = await add('academic/mapel', { nama_mapel: 'Matematika' })
  const guru = await add('academic/guru', { nama_guru: 'Siti' })
  // At this point the school has neither a year nor a semester that the assignment could be filed
  // under.
  await add('kurikulum/guru-mapel', { guru_id: guru.id, mapel_id: mapel.id })
  const { id: tahun_pelajaran_id } = await add('academic/tahun-pelajaran', { tahun: '2026/2027' })
  await add('academic/semester', { nama_semester: 'Ganjil', tahun_pelajaran_id, is_active: true })
  // An array given to toMatchObject must also agree in length, so a second copy of the assignment
  // would fail.
  expect((await send(token, 'GET', 'kurikulum/guru-mapel')).data).toMatchObject([{ guru_id: guru.id }])
})

test('whom a new school appoints before its first year led that one, also when others follow', async () => {
  const { login, send, school } = openTrial()
  const { token } = (await login('admin@sekolah2.test')).data
  const add = async (path: string, body: object) => (await send(token, 'POST', path, body)).data
  const records = school.store.of('samudra')
  const [post] = records.find('academic/struktur-organisasi', { kode: 'KEPALA_SEKOLAH' })
  const appoint = async (nama_guru: string) => {
    const guru = await add('academic/guru', { nama_guru, email: `${nama_guru}@sekolah2.test` })
    await add(`academic/struktur-organisasi/${post!.id}/guru`, { guru_id: guru.id, start_date: '2026-06-20' })
  }
  const begin = async (tahun: string) => {
    const { id: tahun_pelajaran_id } = await add('academic/tahun-pelajaran', { tahun })
    await add('academic/semester', { nama_semester: 'Ganjil', tahun_pelajaran_id, is_active: true })
    return tahun_pelajaran_id as string
  }
  // Without an active year, assign stores null as the year and keeps the start date that was sent,
  // 2026-06-20.
  await appoint('Siti')
  const first = await begin('2026/2027')
  // Beginning the first year has moved the start from 2026-06-20 to that year's first day,
  // 2026-07-14, and has left a single row.
  expect(records.find('academic/struktur-anggota')).toMatchObject([{ start_date: '2026-07-14' }])
  const second = await begin('2027/2028')
  // Umar is sent with the same start date, 2026-06-20, which lies before the first year. Dates
  // alone would thus not keep him out of it; assign files him under the active year, 2027/2028.
  await appoint('Umar')
  expect([first, second].map((year) => principalInChart(records, year)?.nama_guru)).toEqual(['Siti', 'Umar'])
})

test('a year that is saved as the active one leaves the former year its principal', async () => {
  const { ask, records } = openTrial()
  const [semester] = records.find('academic/semester', { is_active: true })
  // Asks for the semester remembered above, whichever one is active by then, so the answers before
  // and after the change can be compared.
  const signer = async () =>
    (await ask('admin', 'GET', `rapor/pengaturan?semester_id=${semester!.id}`)).data.kepsek_nama as string
  const before = await signer()
  const { data: next } = await ask('admin', 'POST', 'academic/tahun-pelajaran', { tahun: '2031/2032' })
  // Because a coming year is named, assign looks for holders in that year and leaves the present
  // principal's row alone. The start becomes the first day of the odd semester of 2031, taken from
  // the first four digits of 2031/2032.
  const named = { guru_id: 'guru-010', tahun_pelajaran_id: next.id }
  await ask('admin', 'POST', 'academic/struktur-organisasi/kepala_sekolah/guru', named)
  // The year is made active by a plain save, not through one of its semesters; it has none yet.
  await ask('admin', 'PUT', `academic/tahun-pelajaran/${next.id}`, { is_active: true })
  expect(await signer()).toBe(before)
})

test('a corrected year or name takes the dates of its semesters and holidays along', async () => {
  const { ask, records } = openTrial()
  const add = async (path: string, body: object) => (await ask('kurikulum', 'POST', `academic/${path}`, body)).data
  const year = await add('tahun-pelajaran', { tahun: '2031/2032' })
  const semester = await add('semester', { nama_semester: 'Ganjil', tahun_pelajaran_id: year.id })
  // A function, since the row has to be read anew after each correction. No dates are sent in this
  // test: they follow from the year and the semester's name.
  const lastDay = () => records.get('academic/semester', semester.id)?.tanggal_selesai
  expect(lastDay()).toBe('2031-12-19')
  await ask('kurikulum', 'POST', 'kurikulum/kalender/bulk-seed', { tahun_pelajaran_id: year.id })
  const firstHoliday = () =>
    records.find('kurikulum/kalender', { tahun_pelajaran_id: year.id, jenis: 'LIBUR_NASIONAL' })[0]?.tanggal_mulai
  await ask('kurikulum', 'PUT', `academic/tahun-pelajaran/${year.id}`, { tahun: '2032/2033' })
  // Both dates move by one year with the correction: the semester's end from 2031-12-19 to
  // 2032-12-19, and the first national holiday to 17 August 2032.
  expect([lastDay(), firstHoliday()]).toEqual(['2032-12-19', '2032-08-17'])
  // Ganjil ends in December of the year's first half, Genap in June of its second, so under
  // 2032/2033 the new name moves the end to 2033-06-20.
  await ask('kurikulum', 'PUT', `academic/semester/${semester.id}`, { nama_semester: 'Genap' })
  expect(lastDay()).toBe('2033-06-20')
})

test('who was to lead a class in a year that is deleted does not lead it now', async () => {
  const { ask, records } = openTrial()
  const { data: year } = await ask('kurikulum', 'POST', 'academic/tahun-pelajaran', { tahun: '2031/2032' })
  const leaders = () => homeroomTeachers(records, 'x-akl-1').map(({ guru_id }) => guru_id)
  const before = leaders()
  // In activeMembers a row without a year counts for whichever year is asked. If deleting the year
  // merely emptied this field, the planned teacher could turn up as a present one.
  const post = { struktur_id: 'walikelas-x-akl-1', tahun_pelajaran_id: year.id, guru_id: 'guru-010', is_active: true }
  records.put('academic/struktur-anggota', { ...post, id: 'planned', user_id: 'guru-010' })
  await ask('kurikulum', 'DELETE', `academic/tahun-pelajaran/${year.id}`)
  expect(leaders()).toEqual(before)
})

test('a deleted class leaves neither lessons nor assignments', async () => {
  const { ask, records } = openTrial()
  const { data: kelas } = await ask('kurikulum', 'POST', 'academic/kelas', { nama_kelas: 'X DKV 3', tingkat: 10 })
  const place = { kelas_id: kelas.id, guru_id: 'guru-010', mapel_id: 'MTK' }
  await ask('kurikulum', 'POST', 'kurikulum/guru-mapel', place)
  records.put('kurikulum/jadwal-kbm', { ...records.find('kurikulum/jadwal-kbm')[0]!, ...place, id: 'lesson' })
  const left = () =>
    (['kurikulum/guru-mapel', 'kurikulum/jadwal-kbm'] as const).map(
      (kind) => records.find(kind, { kelas_id: kelas.id }).length,
    )
  // Makes sure that both rows are found under the class beforehand; otherwise the zeros below
  // would prove nothing.
  expect(left()).toEqual([1, 1])
  expect((await ask('kurikulum', 'DELETE', `academic/kelas/${kelas.id}`)).status).toBe(200)
  expect(left()).toEqual([0, 0])
})

test('a class or subject stays as long as journals name it, and one entered by mistake goes', async () => {
  const { ask, records } = openTrial()
  const add = async (path: string, body: object) => {
    const { data } = await ask('kurikulum', 'POST', `academic/${path}`, body)
    return { id: data.id, path: `academic/${path}/${data.id}` }
  }
  const kelas = await add('kelas', { nama_kelas: 'X AKL 9', tingkat: 10, jurusan_id: 'AKL' })
  const mapel = await add('mapel', { nama_mapel: 'Bahasa Jepang' })
  // One journal names both the class and the subject, so it alone must hold back the two
  // deletions.
  const lesson = { kelas_id: kelas.id, mapel_id: mapel.id, guru_id: 'guru-guru', tanggal: '2026-11-02' }
  records.put('attendance/sesi-absensi', { id: 'taught', ...lesson } as Row<'attendance/sesi-absensi'>)
  const remove = async () => {
    const answers = [await ask('kurikulum', 'DELETE', kelas.path), await ask('kurikulum', 'DELETE', mapel.path)]
    return answers.map(({ status }) => status)
  }
  expect(await remove()).toEqual([409, 409])
  records.remove('attendance/sesi-absensi', 'taught')
  records.put('kurikulum/atp', { ...records.find('kurikulum/atp')[0]!, id: 'plan', mapel_id: mapel.id })
  // With the journal gone the class can be deleted, but the subject is still named by a learning
  // plan, which does not mention the class.
  expect(await remove()).toEqual([200, 409])
  records.remove('kurikulum/atp', 'plan')
  expect((await ask('kurikulum', 'DELETE', mapel.path)).status).toBe(200)
})

test('a semester that is deleted takes its plans along, but not the work that teachers have done for it', async () => {
  const { ask, records } = openTrial()
  const { data: year } = await ask('kurikulum', 'POST', 'academic/tahun-pelajaran', { tahun: '2031/2032' })
  const semester = { nama_semester: 'Ganjil', tahun_pelajaran_id: year.id }
  const { data } = await ask('kurikulum', 'POST', 'academic/semester', semester)
  const of = { semester_id: data.id, tahun_pelajaran_id: year.id }
  records.put('kurikulum/jadwal-kbm', { ...records.find('kurikulum/jadwal-kbm')[0]!, ...of, id: 'lesson' })
  records.put('kurikulum/perangkat', { ...records.find('kurikulum/perangkat')[0]!, ...of, id: 'module' })
  const remove = async () => (await ask('kurikulum', 'DELETE', `academic/semester/${data.id}`)).status
  expect(await remove()).toBe(409)
  // The refusal must come before anything is cleared away: a lesson already removed by a deletion
  // that then answers 409 would be lost.
  expect(records.get('kurikulum/jadwal-kbm', 'lesson')).toBeTruthy()
  records.remove('kurikulum/perangkat', 'module')
  expect(await remove()).toBe(200)
  expect(records.get('kurikulum/jadwal-kbm', 'lesson')).toBeUndefined()
})

test('the duty desk stays open to the last roster until the new semester has its own', async () => {
  const { ask, records } = openTrial()
  const [odd] = records.find('academic/semester', { is_active: true })
  const { tahun_pelajaran_id } = odd!
  // The second semester is taken from the seed if it is there and created otherwise, so the test
  // does not depend on which is the case.
  const known = records.find('academic/semester', { tahun_pelajaran_id, nama_semester: 'Genap' })[0]
  const body = { nama_semester: 'Genap', tahun_pelajaran_id }
  const even = known ?? (await ask('admin', 'POST', 'academic/semester', body)).data
  await ask('kurikulum', 'PUT', `academic/semester/${even.id}/activate`)
  const isOnDuty = (id: string) => records.get('academic/guru', id)!.is_piket_guru
  const today = async () => (await ask('piket', 'GET', 'kurikulum/jadwal-piket/hari-ini')).data.guru_piket
  // The new semester is running but has no roster, so the flag and the day's list must still
  // follow the former one.
  expect(isOnDuty('guru-piket')).toBe(true)
  expect(await today()).toContainEqual(expect.objectContaining({ guru_id: 'guru-piket' }))

  const turn = { guru_id: 'guru-guru', hari: 'SENIN', semester_id: even.id, tahun_pelajaran_id }
  await ask('kurikulum', 'POST', 'kurikulum/jadwal-piket', turn)
  // A single turn is enough to make the new roster count: the former teacher loses the flag
  // although nobody removed his turn.
  expect(['guru-piket', 'guru-guru'].map(isOnDuty)).toEqual([false, true])
})
