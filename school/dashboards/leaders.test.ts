/*
 * Asks the dashboards of a trial school for their figures as people of several offices, and holds
 * the answers against other routes or the records themselves. Each test opens its own trial. Where
 * one changes something, by request or straight in the records, it asks again afterwards, so the
 * order of the steps carries the proof. The clock stands still within a test, which keeps
 * `today()` the same for the test's own dates and for the answers.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import { addDays, today, weekdayOf } from '../engine/clock.ts'
import { openTrial } from '../engine/trial.ts'

// Students arrive all the time.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: Date.now() }))
// Without this, the next test would take its `Date.now()` from the stopped clock.
afterEach(() => void vi.useRealTimers())

test('the briefing opens by its link alone, for a week, and names no student', async () => {
  const { ask, send, records, school } = openTrial()
  const path = 'reports/daily-briefing'
  const body = { targetPhoneOverride: '081234567890' }
  expect((await ask('guru', 'POST', `${path}/trigger-send`, body)).status).toBe(403)
  const { tokenUrl } = await ask('kepsek', 'POST', `${path}/trigger-send`, body)
  // Reads with the link's query string and no role, so the token has to open the page by itself.
  const read = (search: string) => send('', 'GET', path + search)
  const { search } = new URL(tokenUrl)

  const { data } = await read(search)
  const { siswa_hadir, total_siswa } = (await ask('kepsek', 'GET', 'dashboard/overview')).data
  expect(data.metrics[0].sub).toBe(`${siswa_hadir} dari ${total_siswa}`)
  // This figure covers one major, so the briefing's may be larger and equality would ask too much.
  const { hadirHariIni } = (await ask('kaprog', 'GET', 'dashboard/kaprog/stats')).data.penilaianStatus
  expect(Number(data.metrics[3].value)).toBeGreaterThanOrEqual(hadirHariIni)
  // Escalations come heaviest first. The trial has to hold at least one, as `first.id` is read
  // unchecked.
  const [first] = (await ask('kepsek', 'GET', 'dashboard/kepsek/escalations')).data
  expect(JSON.stringify(data)).not.toContain(records.get('academic/siswa', first.id)!.nama_siswa)

  expect((await read('?token=lain')).status).toBe(404)
  // The links lie in the `system` store, not among the school's records. One millisecond in the
  // past is enough to end them, and an expired link answers 404 just as an unknown token does.
  const shared = school.store.of('system')
  for (const link of shared.find(`${path}/links`)) shared.put(`${path}/links`, { ...link, until: Date.now() - 1 })
  expect((await read(search)).status).toBe(404)
})

test('a head of programme reads the own major only, and each semester’s classes', async () => {
  const { ask, records } = openTrial()
  const { data } = await ask('kaprog', 'GET', 'dashboard/kaprog/stats')
  // The second word of a class name is the major: `XI PPLG 1` gives `PPLG`.
  expect(data.kelasKehadiranList.map(({ namaKelas }: { namaKelas: string }) => namaKelas.split(' ')[1])).toEqual([
    'PPLG',
    'PPLG',
    'PPLG',
  ])
  const past = await ask('kaprog', 'GET', 'dashboard/kaprog/stats?semester_id=tp-2025-genap')
  const flagged = past.data.atRiskStudents.map(({ id, kelas }: Record<string, string>) => [id, kelas])
  // An enrolment's key joins student and semester, so the class found is that of the past
  // semester, whatever the student's own record says today.
  const enrolment = (id: string) => records.get('academic/siswa-akademik', `${id}-tp-2025-genap`)?.kelas_id
  const isListed = (id: string) => past.data.kelasKehadiranList.some((kelas: { id: string }) => kelas.id === id)
  expect(flagged.length).toBeGreaterThan(0)
  // Its last day was no school day.
  for (const { hadirCount } of past.data.kelasKehadiranList) expect(hadirCount).toBeGreaterThan(0)
  // These loops would pass on an empty list, hence the check above that somebody is flagged.
  for (const [id] of flagged) expect(isListed(enrolment(id)!)).toBe(true)
  for (const [id, kelas] of flagged) expect(kelas).toBe(records.get('academic/kelas', enrolment(id))?.nama_kelas)
  expect((await ask('kaprog', 'GET', 'dashboard/kaprog/stats?jurusan_id=AKL')).status).toBe(403)
  expect((await ask('guru', 'GET', 'dashboard/kaprog/stats')).status).toBe(403)
})

test("the staff office counts the teachers' leave as the duty desk decides it", async () => {
  const { ask } = openTrial()
  const figures = async () => (await ask('tu', 'GET', 'dashboard/kepegawaian/stats')).data
  const before = await figures()
  expect(before).toMatchObject({ urgentAlerts: { pendingIzinCount: 2 }, presensiHariIni: { dinasLuar: 1 } })
  // The states add up to the whole staff, so this fails when a teacher is counted twice or in no
  // state.
  expect(Object.values<number>(before.presensiHariIni).reduce((sum, n) => sum + n)).toBe(before.summary.totalPtk)
  await ask('piket', 'PATCH', 'piket/guru-izin/guru-izin-2/reject', { catatan: 'Ada ujian' })
  // `toMatchObject` also compares the length of an array, so the rejected request must be gone
  // from the list.
  expect((await figures()).recentIzinRequests).toMatchObject([{ id: 'guru-izin-1' }])
  await ask('piket', 'PATCH', 'piket/guru-izin/guru-izin-1/approve', {})
  const after = await figures()
  expect(after.presensiHariIni.sakit).toBe(before.presensiHariIni.sakit + 1)
})

test("a teacher's tasks come from every domain, and go when they are done", async () => {
  const { ask, records } = openTrial()
  const tasksOf = async (who: string) =>
    (await ask(who, 'GET', 'dashboard/my-action-hub')).data.actions.map(({ id }: { id: string }) => id)
  // `arrayContaining` ignores order and further tasks, so a new kind of task does not break this
  // line.
  expect(await tasksOf('pembimbing')).toEqual(expect.arrayContaining(['pengawas', 'jurnal-pkl', 'sidang']))
  expect(await tasksOf('walikelas')).toContain('izin')
  // Where no homeroom teacher decides a letter, the student office does.
  expect(await tasksOf('kesiswaan')).not.toContain('izin-tanpa-wali')
  // Emptying the homeroom post of one class leaves its letters without a decider, and the task
  // passes to the student office.
  const [post] = records.find('academic/struktur-organisasi', { kelas_id: 'xi-pplg-1', kode: 'WALIKELAS' })
  for (const { id } of records.find('academic/struktur-anggota', { struktur_id: post!.id }))
    records.remove('academic/struktur-anggota', id)
  expect(await tasksOf('kesiswaan')).toContain('izin-tanpa-wali')
  for (const day of records.find('hubin/absensi')) records.put('hubin/absensi', { ...day, is_verified: true })
  expect(await tasksOf('pembimbing')).not.toContain('jurnal-pkl')

  const turn = records.get('kesiswaan/pembina-upacara', 'upacara-1')!
  // The turn goes to the substitute by teacher id, `guru-guru`, while the loan below names its
  // borrower by user id, `guru`.
  const handedOver = { tanggal: today(), status: 'DIGANTIKAN', guru_pengganti_id: 'guru-guru' } as const
  records.put('kesiswaan/pembina-upacara', { ...turn, ...handedOver })
  const loan = records.find('sarpras/loans', { status: 'ACTIVE' })[0]!
  records.put('sarpras/loans', { ...loan, peminjam_id: 'guru', tanggal_kembali_plan: '2020-01-01' })
  expect(await tasksOf('guru')).toEqual(expect.arrayContaining(['upacara', 'pinjaman']))

  // A turn at the duty desk is a task of its own day.
  const duty = records.find('kurikulum/jadwal-piket', { guru_id: 'guru-piket' })
  for (const one of duty) records.put('kurikulum/jadwal-piket', { ...one, guru_id: 'guru-guru' })
  expect(await tasksOf('guru')).toContain('piket')
  // A weekday two days ahead can't be today's. Writing the same ids again replaces the rows of the
  // loop before, so no turn of today is left over.
  const hari = weekdayOf(addDays(today(), 2))
  for (const one of duty) records.put('kurikulum/jadwal-piket', { ...one, hari, guru_id: 'guru-guru' })
  expect(await tasksOf('guru')).not.toContain('piket')
})

test('tasks end with an internship that was cancelled or handed on, and not with a finished one', async () => {
  const { ask, records } = openTrial()
  const tasks = async () => {
    const { actions } = (await ask('pembimbing', 'GET', 'dashboard/my-action-hub')).data
    return actions.map(({ id }: { id: string }) => id).filter((id: string) => ['sidang', 'jurnal-pkl'].includes(id))
  }
  const all = records.find('hubin/penempatan')
  // Finishing the supervised placements takes away neither task: journals can still wait, and so
  // can the `sidang`.
  for (const one of all.filter(({ pembimbing_id }) => pembimbing_id === 'guru-pembimbing'))
    records.put('hubin/penempatan', { ...one, status: 'SELESAI' })
  expect(await tasks()).toEqual(['jurnal-pkl', 'sidang'])
  const examinees = all.filter(({ nilai_json }) => nilai_json?.penguji_id === 'guru-pembimbing')
  // The first examinee (n = 0) stays finished but gets a later placement without an examiner, and
  // the others are cancelled. Both ways end the `sidang` task.
  for (const [n, one] of examinees.entries()) {
    records.put('hubin/penempatan', { ...one, status: n ? 'BATAL' : 'SELESAI' })
    if (!n) records.put('hubin/penempatan', { ...one, id: 'next', tanggal_mulai: today(), nilai_json: {} })
  }
  expect(await tasks()).toEqual(['jurnal-pkl'])
  // After a transfer, the journals of the first half still wait for its supervisor.
  for (const one of all)
    records.put('hubin/penempatan', { ...one, id: `next-${one.id}`, tanggal_mulai: today(), nilai_json: {} })
  expect(await tasks()).toEqual(['jurnal-pkl'])
  // The desk behind it shows this year's.
  const past = { tahun_pelajaran_id: 'tp-2025', tanggal_mulai: '2026-01-05', tanggal_selesai: '2026-04-30' }
  // With every placement moved to the year `tp-2025`, the journals still unverified no longer make
  // a task.
  for (const one of records.find('hubin/penempatan')) records.put('hubin/penempatan', { ...one, ...past })
  expect(await tasks()).toEqual([])
})

test('an earlier day counts those who were at school then', async () => {
  const { ask, records } = openTrial()
  const figures = async (date: string) => (await ask('kepsek', 'GET', `dashboard/overview?tanggal=${date}`)).data
  // `lastWeek` is declared below, which works because `chart` is first called after that.
  const chart = async () => (await ask('kepsek', 'GET', `dashboard/grafik/siswa/${lastWeek.slice(0, 7)}`)).data
  const lastWeek = addDays(today(), -7)
  // Taken before anybody leaves, as the standard for the comparisons at the end.
  const [then, before, month] = [await figures(lastWeek), await figures(today()), await chart()]
  // A whole class leaves as of yesterday: today's total must drop by its size, and last week's
  // figures must not move.
  const ids = records.find('academic/siswa', { kelas_id: 'xi-pplg-1', status: 'AKTIF' }).map(({ id }) => id)
  await ask('admin', 'POST', 'academic/siswa/bulk-status', { ids, status: 'KELUAR', tanggal: addDays(today(), -1) })
  // The pattern passes over an account such as `guru`, and teachers without an account, whose
  // fallback text holds no digit.
  const teacher = records.find('academic/guru').find(({ user_id }) => /\d$/.test(user_id ?? ''))!
  await ask('admin', 'PUT', `academic/guru/${teacher.id}`, { status: 'INACTIVE' })
  const now = await figures(today())
  expect([now.total_siswa, now.total_guru]).toEqual([before.total_siswa - ids.length, before.total_guru - 1])
  expect(await figures(lastWeek)).toEqual(then)
  // Compares the present of the first five points only, as a later point of the same month may be
  // today, when the departed no longer count.
  const present = ({ datasets }: typeof month) => datasets[0].data.slice(0, 5)
  expect(present(await chart())).toEqual(present(month))
})
