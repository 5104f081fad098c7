/*
 * Runs the homeroom desk and its neighbours against a trial school that each test opens for
 * itself. Requests go through `ask` under the name of a user, so rights are checked along with the
 * answers, while `records` reaches the store directly to prepare a situation or look up an id.
 * Several tests compare two views of the same facts, such as a count and the list behind it,
 * because these are worked out in different places.
 */
import { expect, test, vi } from 'vitest'

import { addDays, today } from '../engine/clock.ts'
import { openTrial } from '../engine/trial.ts'

const path = 'kurikulum/wali-kelas'

test('a class has one homeroom teacher a year, and a coming year gives no rights yet', async () => {
  const { ask, records } = openTrial()
  // The desk answers with kelasInfo null for somebody who leads no class, which becomes undefined
  // here.
  const classOf = async (who: string) => (await ask(who, 'GET', 'dashboard/walas/stats')).data.kelasInfo?.id
  // Teacher and class are fixed; only the asker and the year vary. Without a year the post counts
  // for the present one, as the last step shows.
  const assign = (who: string, tahun_pelajaran_id?: string) =>
    ask(who, 'POST', `${path}/struktur/assign`, { guru_id: 'guru-guru', kelas_id: 'xi-pplg-1', tahun_pelajaran_id })
  expect((await assign('walikelas')).status).toBe(403)

  // The year is stored as inactive, so a post in it must leave today's desks as they are.
  records.put('academic/tahun-pelajaran', { id: 'kelak', tahun: '2090/2091', is_active: false })
  await assign('kurikulum', 'kelak')
  expect([await classOf('guru'), await classOf('walikelas')]).toEqual([undefined, 'xi-pplg-1'])

  const [now] = records.find('academic/tahun-pelajaran', { is_active: true })
  const years = { source_tahun_pelajaran_id: now!.id, target_tahun_pelajaran_id: 'kelak' }
  // The coming year already holds one post, made above. Copying has to fill in the other classes
  // and leave that one with guru-guru, though this year's teacher is another.
  await ask('kurikulum', 'POST', `${path}/struktur/copy-previous`, years)
  const coming = (await ask('kurikulum', 'GET', `${path}/struktur?limit=100&tahun_pelajaran_id=kelak`)).data
  // Only one post was made by hand for this year, so a number above 30 can come only from the
  // copy.
  expect(coming.length).toBeGreaterThan(30)
  expect(coming).toContainEqual(expect.objectContaining({ kelas_id: 'xi-pplg-1', guru_id: 'guru-guru' }))

  // Now the post is for the present year: the new teacher gains the desk and the former one loses
  // it in the same step.
  await assign('kurikulum')
  expect([await classOf('guru'), await classOf('walikelas')]).toEqual(['xi-pplg-1', undefined])
})

// The class is carried into a new year without a new appointment. Deleting the post must end the
// lead whether it is looked up under the new year or under the one in which it was made.
test.each([
  ['this year', undefined],
  ['the year in which he was named', 'tp-2026'],
])('a homeroom teacher who is deleted in %s leads the class no longer', async (_, year) => {
  const { ask, records } = openTrial()
  const classOf = async () => (await ask('walikelas', 'GET', 'dashboard/walas/stats')).data?.kelasInfo?.id
  records.put('academic/tahun-pelajaran', { id: 'next', tahun: '2099/2100', is_active: false })
  records.put('academic/semester', { id: 'odd', nama_semester: 'Ganjil', tahun_pelajaran_id: 'next', is_active: false })
  // Both rows have to exist before the switch, which makes "next" the current year.
  await ask('admin', 'PUT', 'academic/semester/odd/activate')
  expect(await classOf()).toBe('xi-pplg-1')
  // The first case has no year of its own and falls back to "next". The list must give a row in
  // either case, since the id to delete is read from it.
  const list = `${path}/struktur?kelas_id=xi-pplg-1&tahun_pelajaran_id=${year ?? 'next'}`
  const [post] = (await ask('kurikulum', 'GET', list)).data
  await ask('kurikulum', 'DELETE', `${path}/struktur/${post.id}`)
  expect([await classOf(), (await ask('kurikulum', 'GET', list)).data]).toEqual([undefined, []])
})

test('an officer who is posted twice is updated, and sees the post', async () => {
  const { ask, records } = openTrial()
  const [siswa] = records.find('academic/siswa', { user_id: 'siswa' })
  const name = (who: string, custom_title: string) =>
    ask(who, 'POST', 'attendance/petugas', { siswa_id: siswa!.id, kelas_id: 'xi-pplg-1', custom_title })
  // Neither a teacher without the class nor the officer himself may hand out a post.
  expect([(await name('guru', 'KM')).status, (await name('petugas', 'KM')).status]).toEqual([403, 403])
  await name('walikelas', 'Sekretaris 2')
  await name('walikelas', 'Sekretaris 1')
  // An array in toMatchObject must also agree in length, so a second post left beside the first
  // would fail here.
  expect((await ask('siswa', 'GET', 'academic/siswa/me')).data.assignments).toMatchObject([
    { custom_title: 'Sekretaris 1', kelas_nama: 'XI PPLG 1' },
  ])
  // A post of another kind is not found by this route, even for an asker from the curriculum
  // office.
  expect((await ask('kurikulum', 'DELETE', 'attendance/petugas/tugas-kepsek')).status).toBe(404)
})

test('a homeroom teacher reaches the own class only', async () => {
  const { ask } = openTrial()
  const status = async (...request: Parameters<typeof ask>) => (await ask(...request)).status
  expect(await status('walikelas', 'GET', `${path}/ews?kelas_id=x-akl-1`)).toBe(403)
  expect(
    await status('walikelas', 'POST', `${path}/jurnal`, { kelas_id: 'x-akl-1', tanggal: '2026-08-03', judul: 'x' }),
  ).toBe(403)
  expect(await status('walikelas', 'DELETE', 'attendance/petugas/tugas-petugas_kelas-x-akl-1')).toBe(403)
  // A teacher who leads no class has no journal to read, and leading one does not open the archive
  // of decrees.
  expect([await status('guru', 'GET', `${path}/jurnal`), await status('walikelas', 'GET', `${path}/sk-arsip`)]).toEqual(
    [403, 403],
  )
  // The request names no class, so the limit has to come from the server. An empty answer would
  // fail too, as its set would lack the class.
  const { rows } = (await ask('walikelas', 'GET', 'dapodik/compare-students')).data
  expect(new Set(rows.map((one: { kelvoraRaw: { kelas_id: string } }) => one.kelvoraRaw.kelas_id))).toEqual(
    new Set(['xi-pplg-1']),
  )
})

test('a count beside a section is that of the list which it opens', async () => {
  const { ask, records } = openTrial()
  const [semester] = records.find('academic/semester', { is_active: true })
  const period = `semester_id=${semester!.id}&tahun_pelajaran_id=${semester!.tahun_pelajaran_id}`
  // The path must already hold a question mark, because the period is joined on with an ampersand.
  const total = async (who: string, path: string) => (await ask(who, 'GET', `${path}&${period}`)).data.pagination.total
  const programme = (await ask('kaprog', 'GET', `dashboard/kaprog/stats?${period}`)).data
  expect(programme.pelanggaran).toBe(await total('kaprog', 'kesiswaan/pelanggaran?jurusan_id=PPLG'))

  const [pupil] = records.find('academic/siswa', { kelas_id: 'xi-pplg-1', status: 'AKTIF' })
  const shared = { siswa_id: pupil!.id, visibility: 'LIMITED', judul: 'Sering terlambat', tanggal_kasus: today() }
  // Two cases for one pupil: one of today, inside the semester, and one opened 300 days ago that
  // is still open.
  await ask('bpbk', 'POST', 'bpbk/cases', shared)
  // An open case does not end with its semester.
  await ask('bpbk', 'POST', 'bpbk/cases', { ...shared, judul: 'Belum tuntas', tanggal_kasus: addDays(today(), -300) })
  const homeroom = (await ask('walikelas', 'GET', `dashboard/walas/stats?${period}`)).data
  const ofClass = `kelas_id=${homeroom.kelasInfo.id}`
  const cases = await total('walikelas', `bpbk/cases?${ofClass}`)
  // Without a case in the list the sum below would prove little.
  expect(cases).toBeGreaterThan(0)
  // The 1 is the old open case: the list of the period leaves it out, but the desk of the running
  // semester still counts it.
  expect(homeroom.totalPelanggaran).toBe(1 + cases + (await total('walikelas', `kesiswaan/pelanggaran?${ofClass}`)))

  // Of last year, both are about the pupils of now: others sat in the class then.
  const before = 'tahun_pelajaran_id=tp-2025&semester_id=tp-2025-genap'
  const [violations, older] = await Promise.all(
    ['kesiswaan/pelanggaran', 'bpbk/cases'].map(
      async (path) => (await ask('walikelas', 'GET', `${path}?${ofClass}&${before}`)).data.pagination.total,
    ),
  )
  expect(violations).toBeGreaterThan(0)
  // No 1 is added here, since an open case is carried only into the active semester.
  expect((await ask('walikelas', 'GET', `dashboard/walas/stats?${before}`)).data.totalPelanggaran).toBe(
    violations + older,
  )
})

test('whoever is away on the school’s behalf is missed nowhere', async () => {
  const { ask, records } = openTrial()
  // Takes the absences of the class and of the whole school together, so that one comparison
  // covers both desks.
  const absences = async () => {
    const { tidakHadirToday, presensiHariIni } = (await ask('walikelas', 'GET', 'dashboard/walas/stats')).data
    const { siswa_sakit, siswa_izin, siswa_alpa } = (await ask('kepsek', 'GET', 'dashboard/overview')).data
    return { absent: [tidakHadirToday, siswa_sakit + siswa_izin + siswa_alpa], dispen: presensiHariIni.dispen }
  }
  const before = await absences()
  const present = (await ask('walikelas', 'GET', 'kurikulum/wali-kelas/permohonan-izin')).data
  // An approved letter serves as the pattern, so the new one has every field and the status that
  // makes it count.
  const letter = present.find(({ status }: { status: string }) => status === 'DISETUJUI')
  // The pupil must not be among the absent beforehand, or their number would fall by one and the
  // comparison would fail.
  const { siswa_id } = records.find('attendance/gerbang').find(({ kelas_id }) => kelas_id === 'xi-pplg-1')!
  const day = { tanggal_mulai: today(), tanggal_selesai: today() }
  const leave = { ...letter, ...day, id: 'lomba', siswa_id, tipe_izin: 'DISPENSASI' }
  records.put('kurikulum/wali-kelas/permohonan-izin', leave)
  expect(await absences()).toEqual({ ...before, dispen: before.dispen + 1 })
})

test('an officer who has changed class is listed no more', async () => {
  const { ask, records } = openTrial()
  const officers = async () => {
    const chart = (await ask('walikelas', 'GET', 'academic/struktur-organisasi/petugas_kelas-xi-pplg-1')).data
    const listed = (await ask('walikelas', 'GET', 'attendance/petugas?kelas_id=xi-pplg-1')).data
    return [listed.length, chart.organizationalAssigns.length]
  }
  const [pupil] = records.find('academic/siswa', { user_id: 'petugas' })
  expect(await officers()).toEqual([1, 1])
  // Only the pupil moves; the post itself stays in the store, so both lists must look at the
  // pupil's present class.
  records.put('academic/siswa', { ...pupil!, kelas_id: 'x-akl-1' })
  expect(await officers()).toEqual([0, 0])
})

test('on the first day of a month, one absence makes nobody a case', async () => {
  // Without fake timers this changes the date alone. It comes before the trial is opened, so that
  // the whole test lives on one day.
  vi.setSystemTime('2026-12-01T04:00:00Z')
  const { ask } = openTrial()
  const { data } = await ask('kurikulum', 'GET', `${path}/ews?limit=2000`)
  const { data: day } = await ask('kepsek', 'GET', 'dashboard/overview')
  // Put back before the check, so that a failed expectation does not leave the date to later
  // tests.
  vi.useRealTimers()
  const absent = data.filter((one: { status_hari_ini: string }) => one.status_hari_ini === 'ALPA')
  // If the new month's single day were all that counted, one absence would mean 0% and put
  // everyone absent on the list. With 40 absent, at most 19 may be there.
  expect(absent.length).toBeLessThan(day.siswa_alpa / 2)
})
