/*
 * Drives the grade book, ledger, report cards, imports, staged sheets, clubs and P5 ratings
 * through requests to a trial school, each made under a named account. A test opens a trial of its
 * own, brings its records into the state it needs, partly by writing past all rights into the
 * store, and then compares answers and stored rows. Dates decide which semester is active, so
 * tests that depend on one set the clock before they open the trial. Expected values rest on the
 * demo data, such as class ids and the order of pupils.
 */
import { writeXlsx } from 'hucre'
import { expect, onTestFinished, test, vi } from 'vitest'

import type { LegerStudent } from '../../src/grades/rules.ts'
import { activeSemester } from '../academic/periods.ts'
import { enrol } from '../academic/seating.ts'
import { openTrial } from '../engine/trial.ts'
import { masterLink } from './outsideSheets.ts'

/**
 * Must be called before `open()`, because the trial takes its active semester and its recorded
 * days from the clock. Only `Date` is replaced: real timers go on, so awaited requests still
 * finish.
 */
function inFirstSemester() {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-28T09:00:00+07:00') })
  onTestFinished(() => void vi.useRealTimers())
}

/**
 * Reads the active semester once, when the trial opens. `period` therefore keeps naming that
 * semester even if the test activates another one later.
 */
function open() {
  const trial = openTrial()
  const { id: semester_id, tahun_pelajaran_id } = activeSemester(trial.records)!
  // Later keys win, so `ids` may replace the active semester. For a semester of another year the
  // year must be passed as well: `semesterIn` answers 422 where the two do not belong together.
  const get = (who: string, path: string, ids: Record<string, string> = {}) =>
    trial.ask(
      who,
      'GET',
      `rapor/${path}?${new URLSearchParams({ semester_id, tahun_pelajaran_id, ...ids }).toString()}`,
    )
  // Goes by the class that a pupil sits in today. Who sat in it in an earlier semester has to be
  // asked of the ledger or the registrations.
  const pupils = (kelas_id: string) => trial.records.find('academic/siswa', { kelas_id })
  return { ...trial, get, pupils, period: { semester_id, tahun_pelajaran_id } }
}

// The final value of 1 that the client sends must not survive. The expected 78 fits the mean of
// 85, for the scores 80 and 90, and the final test's 70: 77.5, rounded up. A plain mean of all
// three would be 80.
test('a teacher saves an own sheet, whose final values the school works out, and no other', async () => {
  const { ask, get, pupils, period } = open()
  const { tasks } = (await get('guru', 'progres/guru')).data
  expect(tasks.slice(0, 2).map(({ status }: { status: string }) => status)).toEqual(['completed', 'partial'])

  const sheet = { kelas_id: 'x-dkv-1', mapel_id: 'MTK', ...period }
  const row = {
    siswa_id: pupils('x-dkv-1')[0]!.id,
    sumatif_1: 80,
    sumatif_2: 90,
    sumatif_akhir: 70,
    nilai_rapor_final: 1,
  }
  const save = async (who: string, ...scores: object[]) =>
    (await ask(who, 'POST', 'rapor/nilai/sumatif-massal', { ...sheet, scores })).status
  expect(await save('piket', row)).toBe(403)
  // One pupil of another class refuses the whole request, including the valid row beside it. The
  // empty sheet read after the refusals proves that none of them stored a part.
  expect(await save('guru', row, { ...row, siswa_id: pupils('x-akl-1')[0]!.id })).toBe(422)
  expect(await save('guru', { ...row, sumatif_1: 101 })).toBe(422)
  expect((await get('guru', 'nilai', sheet)).data).toEqual([])
  // A foreign pupil's row without any score is passed over instead of refused. The list that
  // follows holds one row, so nothing was stored for that pupil either.
  expect(await save('guru', row, { siswa_id: pupils('x-akl-1')[0]!.id, sumatif_1: null })).toBe(200)
  expect((await get('guru', 'nilai', sheet)).data).toMatchObject([{ nilai_rapor_final: 78 }])
})

// `subjectsOf` lists a subject as soon as one grade row exists for class and semester, even if
// nobody is assigned to teach it. It can only vanish because `saveGrade` removes a row that has
// become blank instead of storing it.
test('a subject that was graded by mistake is gone from the class once its sheet is empty again', async () => {
  const { ask, get, pupils, period } = open()
  const sheet = { kelas_id: 'x-akl-1', mapel_id: 'D-DKV', ...period }
  async function listedAfter(sumatif_1: number | null) {
    // Takes in the whole class, since a single row left behind would keep the subject listed. The
    // description is cleared too: a row with a text does not count as blank.
    const scores = pupils('x-akl-1').map(({ id: siswa_id }) => ({ siswa_id, sumatif_1, deskripsi_cp: '' }))
    expect((await ask('kurikulum', 'POST', 'rapor/nilai/sumatif-massal', { ...sheet, scores })).status).toBe(200)
    return (await get('kurikulum', 'leger', sheet)).data.mapel.map(({ mapel_id }: { mapel_id: string }) => mapel_id)
  }
  expect(await listedAfter(80)).toContain('D-DKV')
  expect(await listedAfter(null)).not.toContain('D-DKV')
})

// Follows one pupil through ledger, report card and transcript under several accounts, so that the
// same numbers are seen from each side and each account meets its limit.
test('the ledger and a report card agree, and a student reads only their own', async () => {
  const { ask, get, pupils, period } = open()
  // The student account belongs to the first pupil of this class, so the order of the demo data
  // matters here.
  const [me, other] = pupils('xi-pplg-1').map(({ id }) => id) as [string, string]
  const summary = { siswa_id: me, ...period, sakit: 2, izin: 0, alpa: 1, catatan_wali: 'Rajin.' }
  // Teaching the class is not enough to write its summaries; the same request passes for the
  // homeroom teacher.
  expect((await ask('guru', 'PUT', 'rapor/ringkasan', summary)).status).toBe(403)
  expect((await ask('walikelas', 'PUT', 'rapor/ringkasan', summary)).status).toBe(200)

  const { students: all } = (await get('walikelas', 'leger', { kelas_id: 'xi-pplg-1' })).data
  expect(all).toHaveLength(pupils('xi-pplg-1').length)
  // Not everybody is graded in as many subjects.
  const byRank = all.toSorted((a: LegerStudent, b: LegerStudent) => a.rank! - b.rank!)
  // Rank has to follow the mean and not the sum, or pupils with more subjects would rise. Sorting
  // the means again must change nothing; equal means may stand in either order.
  const means = byRank.map(({ rata_rata }: LegerStudent) => rata_rata)
  expect(means).toEqual(means.toSorted((a: number, b: number) => b - a))
  // A student may ask for the ledger of the class, but gets it cut down to one row. That row
  // carries what the homeroom teacher has just saved.
  const { students } = (await get('siswa', 'leger', { kelas_id: 'xi-pplg-1' })).data
  expect(students).toMatchObject([{ siswa_id: me, sakit: 2, catatan_wali: 'Rajin.' }])
  const detail = (await get('siswa', 'detail', { siswa_id: me })).data
  expect(detail.wali_kelas.nama).toMatch(/^Siti Nurhaliza/)
  expect(detail.nilai_akademik[0]).toMatchObject({ mapel_id: 'PAI', nilai_akhir: students[0].nilai.PAI })

  // The oldest semester of the pupil's history lies in another class. The card must show the class
  // of that time, X PPLG 1, although the homeroom teacher reads it by right of today's class.
  const [first] = students[0].riwayat_semester
  const then = { siswa_id: me, semester_id: first.semesterId, tahun_pelajaran_id: first.tahunPelajaranId }
  expect((await get('walikelas', 'detail', then)).data.siswa.kelas).toBe('X PPLG 1')

  // Somebody who sat in XI PPLG 1 in that earlier year, found through an account that reads every
  // class.
  const { siswa_id: senior } = (await get('kurikulum', 'leger', { ...then, kelas_id: 'xi-pplg-1' })).data.students[0]
  // The order of the spreads matters: `then` replaces the active period and `senior` replaces
  // `me`. Leading the class today gives no right over those who sat in it before, as `itsHomeroom`
  // decides.
  expect((await ask('walikelas', 'PUT', 'rapor/ringkasan', { ...summary, ...then, siswa_id: senior })).status).toBe(403)

  // Each path is asked twice, so that a refusal for the classmate cannot come from a path that
  // refuses students altogether.
  for (const path of ['detail', 'transkrip', 'p5/nilai']) {
    expect((await get('siswa', path, { siswa_id: me })).status).toBe(200)
    expect((await get('siswa', path, { siswa_id: other })).status).toBe(403)
  }
  expect((await get('walikelas', 'leger', { kelas_id: 'x-akl-1' })).status).toBe(403)
  expect((await get('kepsek', 'progres/sekolah')).data.meta.total_guru).toBeGreaterThan(40)
  expect((await get('siswa', 'p5/projek')).data).toMatchObject([{ id: 'p5-kini', tema: 'Kewirausahaan' }])
})

// Good rows stand beside bad ones on purpose: the sheet must still be empty after four refused
// files, although pupil `one` had a valid 80 in three of them.
test('an import stores all rows or none', async () => {
  const { ask, get, pupils, period } = open()
  const sheet = { kelas_id: 'x-dkv-1', mapel_id: 'MTK', ...period }
  const [one, other] = pupils('x-dkv-1').map(({ nis }) => nis!)
  const head = ['NIS', 'SUMATIF 1', 'SUMATIF 2', 'SUMATIF 3', 'SUMATIF 4', 'SUMATIF AKHIR', 'CAPAIAN KOMPETENSI (CP)']
  // Builds a real workbook and sends it as a form, with class, subject and period as fields beside
  // it. Only the message is returned, since the refusals are told apart by their text.
  async function upload(...rows: unknown[][]) {
    const form = new FormData()
    form.append(
      'file',
      new File([new Uint8Array(await writeXlsx({ sheets: [{ name: 'Nilai', rows: rows as string[][] }] }))], 'n.xlsx'),
    )
    for (const [name, value] of Object.entries(sheet)) form.append(name, value)
    return (await ask('guru', 'POST', 'rapor/nilai/import', form)).message
  }
  expect(await upload(['Nama'], ['Budi'])).toMatch(/bukan format impor/)
  // A title row above the head names the subject it was made for. One for history must not fill
  // the sheet of mathematics, even if its columns and pupils fit.
  expect(await upload(['FORMAT IMPOR NILAI RAPOR — SEJARAH (X DKV 1)'], head, [one, 80])).toMatch(
    /bukan untuk Matematika/,
  )
  // Rows are counted as the spreadsheet shows them: the head is row 1 and the good pupil row 2, so
  // the unknown NIS is reported in row 3.
  expect(await upload(head, [one, 80], ['404', 80])).toMatch(/Baris 3: NIS "404"/)
  expect(await upload(head, [one, 80], [other, 101])).toMatch(/Baris 3: Nilai harus/)
  expect((await get('guru', 'nilai', sheet)).data).toEqual([])
  // The same title with the right subject is accepted. A score typed with a decimal comma is read
  // as 80.5, and the final value is rounded to 81.
  await upload(['FORMAT IMPOR NILAI RAPOR — MATEMATIKA (X DKV 1)'], head, [one, '80,5'])
  expect((await get('guru', 'nilai', sheet)).data).toMatchObject([{ sumatif_1: 80.5, nilai_rapor_final: 81 }])
  // A second import lays its scores over the first. A formative zero alone decides nothing, so the
  // final value falls back to null; the 81 of the earlier score must not stand.
  await upload(head, [one, 0])
  expect((await get('guru', 'nilai', sheet)).data).toMatchObject([{ sumatif_1: 0, nilai_rapor_final: null }])
})

// Two subjects now share the name Matematika, so the name alone cannot settle which one the sheet
// means.
test('a grade sheet is proposed the subject that the class has, of several under one name', async () => {
  const { ask, records } = open()
  records.put('academic/mapel', {
    ...records.get('academic/mapel', 'MTK')!,
    id: 'MTK10',
    kode_mapel: 'MTK10',
    tingkat: 10,
  })
  // Moves the class's assignments to the copy. MTK itself stays in the list of subjects, which
  // leaves the assignment as what tells the two apart.
  for (const row of records.find('kurikulum/guru-mapel', { kelas_id: 'x-dkv-1', mapel_id: 'MTK' }))
    records.put('kurikulum/guru-mapel', { ...row, mapel_id: 'MTK10' })
  const { data } = await ask('kurikulum', 'GET', 'rapor/staging/lembar-x-dkv-1/pre-sync')
  expect(data.suggestedMapping.Matematika).toBe('MTK10')
})

// The sheet is taken over twice with an edit between. The first run creates the summary; the
// second finds it changed and must not put its own values over it.
test('a sheet that is taken over leaves the days that the school has counted, and what was typed since', async () => {
  const { ask, records } = open()
  const sync = () =>
    ask('kurikulum', 'POST', 'rapor/staging/lembar-x-dkv-1/sync', { subject_mapping: { Matematika: 'MTK' } })
  expect((await sync()).status).toBe(200)
  const [taken] = records.find('rapor/ringkasan')
  const typed = { alpa: 7, catatan_wali: 'Rajin.' }
  // Written straight into the store, as if typed since. `sakit` is left as the first run stored
  // it, so the last check covers both the edited and the untouched fields.
  records.put('rapor/ringkasan', { ...taken!, ...typed })
  await sync()
  expect(records.get('rapor/ringkasan', taken!.id)).toMatchObject({ ...typed, sakit: taken!.sakit })
})

// Zero is a value that somebody has set, not a missing one. `summaryOf` falls back to the daily
// count on null only, so a stored 0 has to win over it.
test('days that the homeroom teacher has set to none stay so, however often a sheet is taken over', async () => {
  inFirstSemester()
  const { ask, get, records, period } = open()
  const cards = async () => (await get('kurikulum', 'leger', { kelas_id: 'x-dkv-1' })).data.students as LegerStudent[]
  // Needs a pupil with days of leave in the daily count. With none, `izin: 0` would look right
  // even if the setting had been lost.
  const { siswa_id } = (await cards()).find(({ izin }) => izin)!
  const typed = { sakit: 9, izin: 0, catatan_wali: 'Rajin.' }
  await ask('kurikulum', 'PUT', 'rapor/ringkasan', { siswa_id, ...period, alpa: 0, ...typed })
  // Twice, because the second run meets what the first one left. A summary has one id for pupil
  // and semester, so repeated runs may not add a second row.
  for (const _ of ['once', 'again'])
    await ask('kurikulum', 'POST', 'rapor/staging/lembar-x-dkv-1/sync', { subject_mapping: { Matematika: 'MTK' } })
  expect(records.find('rapor/ringkasan', { siswa_id })).toHaveLength(1)
  expect(await cards()).toContainEqual(expect.objectContaining({ siswa_id, ...typed }))
})

// A staged sheet is moved to an earlier year, and a pupil whom it names but the school does not
// know then is registered on the way.
test('whom only a sheet of an earlier year names is registered there, and not as a pupil of today', async () => {
  const { ask, records } = open()
  const year = activeSemester(records)!.tahun_pelajaran_id
  const semester = records.find('academic/semester').find(({ tahun_pelajaran_id }) => tahun_pelajaran_id !== year)!
  const tahun_pelajaran_nama = records.get('academic/tahun-pelajaran', semester.tahun_pelajaran_id)!.tahun
  const sheet = records.get('rapor/staging', 'lembar-x-dkv-1')!
  // The sheet tells its period by names and not by ids, hence the year's label and the semester's
  // name.
  records.put('rapor/staging', { ...sheet, tahun_pelajaran_nama, semester: semester.nama_semester })
  const [known] = records.find('academic/siswa', { kelas_id: 'x-dkv-1' })
  // This pupil is given a place in the class of that semester and must be recognised. Otherwise
  // the count of newly registered pupils would be higher than 1.
  enrol(records, known!.id, 'x-dkv-1', semester)
  const choices = { auto_register_siswa: true, subject_mapping: { Matematika: 'MTK' } }
  const { data } = await ask('kurikulum', 'POST', `rapor/staging/${sheet.id}/sync`, choices)
  expect(data.autoProvisionedCount).toBe(1)
  // A new pupil is appended to the records, so the last one is the one just registered. He keeps
  // the class of the sheet but is not active, which keeps him out of today's pupils.
  const siswa = records.find('academic/siswa').at(-1)!
  expect(siswa).toMatchObject({ status: 'TIDAK_AKTIF', kelas_id: 'x-dkv-1' })
  expect(records.find('rapor/nilai', { siswa_id: siswa.id })).toMatchObject([{ semester_id: semester.id }])
})

// Naming another class in the request is refused even though unknown pupils may be registered:
// otherwise those of X DKV 1 would turn up in X AKL 1.
test('a staged sheet gives no grade to another class, and an unknown link is refused', async () => {
  const { ask, records } = open()
  const choices = { kelas_id: 'x-akl-1', auto_register_siswa: true, subject_mapping: { Matematika: 'MTK' } }
  expect((await ask('kurikulum', 'POST', 'rapor/staging/lembar-x-dkv-1/sync', choices)).status).toBe(422)
  // Looks at all stored grades, not only those of the two classes. The demo's own grades are
  // worked out on reading and are not rows here.
  expect(records.find('rapor/nilai')).toEqual([])
  // An unknown address does not fail the whole request. It is reported among the errors, one for
  // each address, beside the results of those that could be read.
  const { data } = await ask('kurikulum', 'POST', 'rapor/staging/fetch', {
    urls: ['https://docs.google.com/spreadsheets/d/lain'],
  })
  expect([data.results.length, data.errors.length]).toEqual([0, 1])
})

// An NIP belongs to a person. It may stay while the name stays, but must not pass to somebody else
// who is named without one.
test("a master sheet's empty signer fields change nothing, but another head does not inherit the NIP", async () => {
  const { ask, get, records } = open()
  // The active year's principal is the school's own.
  const { id: tahun_pelajaran_id } = records.find('rapor/pengaturan').find(({ kepsek_nama }) => kepsek_nama)!
  const { id: semester_id } = records.find('academic/semester', { tahun_pelajaran_id })[0]!
  const period = { semester_id, tahun_pelajaran_id }
  // Sends the same NIP field each time and varies only the name, then reads the settings back for
  // the same year.
  async function nipAfter(nama_kepsek: string) {
    const custom_settings = { nama_kepsek, nip_kepsek: '' }
    const request = { url: masterLink, ...period, update_rapor_settings: true, custom_settings }
    await ask('kurikulum', 'POST', 'rapor/staging/master/execute', request)
    return (await get('kurikulum', 'pengaturan', period)).data.kepsek_nip
  }
  const { kepsek_nama, kepsek_nip } = (await get('kurikulum', 'pengaturan', period)).data
  expect(await nipAfter('')).toBe(kepsek_nip)
  expect(await nipAfter(kepsek_nama)).toBe(kepsek_nip)
  // Comes last because it replaces the stored name, against which the two calls before it are
  // judged.
  expect(await nipAfter('Drs. Sutarman Wiryo')).toBe('')
})

// An assignment for a past year concerns that year's papers only. The last check makes sure that
// it does not give its teacher the homeroom post of today.
test("the homeroom teachers of a master sheet are named on their year's papers", async () => {
  const { ask, get, records } = open()
  const semester = records
    .find('academic/semester')
    .find((one) => one.tahun_pelajaran_id !== activeSemester(records)!.tahun_pelajaran_id)!
  const period = { semester_id: semester.id, tahun_pelajaran_id: semester.tahun_pelajaran_id! }
  // The request names the teacher by user id, while the ledger prints the name from the teacher's
  // own record; the two are compared through `guru-guru`.
  await ask('kurikulum', 'POST', 'rapor/staging/master/execute', {
    url: masterLink,
    ...period,
    update_walas_assignments: true,
    manual_walas_assignments: [{ kelas_id: 'xi-akl-1', guru_user_id: 'guru' }],
  })
  const { nama_guru: nama } = records.get('academic/guru', 'guru-guru')!
  expect((await get('kurikulum', 'leger', { ...period, kelas_id: 'xi-akl-1' })).data.wali_kelas).toMatchObject({ nama })
  expect((await ask('guru', 'GET', 'auth/me')).data.position_codes).not.toContain('WALIKELAS')
})

// Set in February, so that the second semester is running and the first one of the same year is
// over. An assignment made now counts from now on.
test("this year's master sheet leaves the first semester's papers to whoever led the class then", async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-02-08T09:00:00+07:00') })
  onTestFinished(() => void vi.useRealTimers())
  const { ask, get, period } = open()
  // Replaces the semester alone. Both semesters belong to the active year, so the year that `get`
  // adds still fits.
  const leaderIn = async (semester_id: string) =>
    (await get('kurikulum', 'leger', { kelas_id: 'x-akl-1', semester_id })).data.wali_kelas.nama
  // The old leader has to be read before the assignment. Afterwards the second semester must
  // differ from it and the first must not, which shows both that the change took effect and where
  // it stopped.
  const before = await leaderIn('tp-2026-ganjil')
  await ask('kurikulum', 'POST', 'rapor/staging/master/execute', {
    url: masterLink,
    ...period,
    update_walas_assignments: true,
    manual_walas_assignments: [{ kelas_id: 'x-akl-1', guru_user_id: 'guru' }],
  })
  expect(await leaderIn('tp-2026-genap')).not.toBe(before)
  expect(await leaderIn('tp-2026-ganjil')).toBe(before)
})

// The class keeps its id from year to year, so a rule that looked at the class alone would open
// the earlier pupils to today's homeroom teacher.
test('a homeroom teacher neither reads nor rates those who sat in the class in earlier years', async () => {
  const { ask, get, records } = open()
  const [first] = (await get('kurikulum', 'leger', { kelas_id: 'xi-pplg-1' })).data.students[0].riwayat_semester
  const year = { semester_id: first.semesterId, tahun_pelajaran_id: first.tahunPelajaranId }
  records.put('rapor/p5/projek', { ...records.get('rapor/p5/projek', 'p5-kini')!, ...year, id: 'lama' })
  // Carries the ids for several paths at once: the project for the ratings, the subject for the
  // grade sheet, the class and period for the ledger.
  const then = { ...year, kelas_id: 'xi-pplg-1', projek_id: 'lama', mapel_id: 'PAI' }
  const { siswa_id } = (await get('kurikulum', 'leger', then)).data.students[0]
  const ratings = { projek_id: 'lama', grades: [{ siswa_id, dimensi: 'Kreatif', kualifikasi: 'SB' }] }

  // The same ratings are sent by both accounts, so the refusal can only come from who asks and not
  // from what is sent.
  expect((await ask('walikelas', 'POST', 'rapor/p5/nilai', ratings)).status).toBe(403)
  expect((await ask('kurikulum', 'POST', 'rapor/p5/nilai', ratings)).status).toBe(200)
  expect((await get('kurikulum', 'p5/nilai', then)).data).toHaveLength(1)
  // The same of a project that ran through that year.
  records.put('rapor/p5/projek', { ...records.get('rapor/p5/projek', 'lama')!, semester_id: '' })
  // Without a semester the project has only its year to be judged by. Taking the missing semester
  // for today's would let the homeroom teacher in.
  expect((await ask('walikelas', 'POST', 'rapor/p5/nilai', ratings)).status).toBe(403)
  expect((await get('kurikulum', 'p5/nilai', then)).data).toHaveLength(1)
  // Ratings and ledger answer with an empty list, while a grade sheet is refused outright. A
  // caller has to expect both forms.
  expect((await get('walikelas', 'p5/nilai', then)).data).toEqual([])
  expect((await get('walikelas', 'leger', then)).data.students).toEqual([])
  expect((await get('walikelas', 'nilai', then)).status).toBe(403)
})

// Three pupils of today's class had different places in the earlier semester: one in this class,
// one in another, one nowhere. Only the first may be rated by the homeroom teacher.
test("pupils who joined since do not hold up the P5 ratings of this year's earlier semester", async () => {
  const { ask, get, records, pupils, period } = open()
  // A second semester of the same year, made from the active one. It must not be active, or the
  // trial would have two current semesters.
  const earlier = { ...records.get('academic/semester', period.semester_id)!, id: 'awal', is_active: false }
  records.put('academic/semester', earlier)
  records.put('rapor/p5/projek', { ...records.get('rapor/p5/projek', 'p5-kini')!, id: 'awal', semester_id: 'awal' })
  // `newcomer` is deliberately given no registration for the earlier semester.
  const [stayed, moved, newcomer] = pupils('xi-pplg-1')
  enrol(records, stayed!.id, 'xi-pplg-1', earlier)
  enrol(records, moved!.id, 'x-akl-1', earlier)
  const rate = (who: string, ...rated: (typeof stayed)[]) =>
    ask(who, 'POST', 'rapor/p5/nilai', {
      projek_id: 'awal',
      grades: rated.map((one) => ({ siswa_id: one!.id, dimensi: 'Kreatif', kualifikasi: 'SB' })),
    })

  // A pupil who was in this class neither then nor now refuses the whole request. Those who sit in
  // it today but not then are merely skipped and named in the answer.
  expect((await rate('walikelas', stayed, pupils('x-akl-1')[0])).status).toBe(403)
  expect((await rate('walikelas', stayed, moved, newcomer)).data).toEqual({
    saved: 1,
    skipped: [moved!.nama_siswa, newcomer!.nama_siswa],
  })
  await rate('kurikulum', moved)
  // The two ratings are that of `stayed`, saved by the homeroom teacher, and that of `moved`,
  // saved by the curriculum account, which is not bound to a class.
  expect((await get('kurikulum', 'p5/nilai', { projek_id: 'awal', kelas_id: 'xi-pplg-1' })).data).toHaveLength(2)

  // Whoever changed class since is still printed by the homeroom teacher of that semester.
  const left = pupils('x-akl-1')[1]!
  const ratingsOf = async () => (await get('walikelas', 'p5/nilai', { siswa_id: left.id })).data
  // An answer without any data, which is not the same as an empty list: before the registration
  // this pupil has nothing to do with the homeroom teacher.
  expect(await ratingsOf()).toBeUndefined()
  // Gives the pupil a place in the class of the earlier semester while he still sits in X AKL 1
  // today. That past place is what opens his ratings.
  enrol(records, left.id, 'xi-pplg-1', earlier)
  await rate('kurikulum', left)
  expect(await ratingsOf()).toMatchObject([{ projek_id: 'awal' }])
})

// A page may be older than the list of members. Those who are no longer in it are named as
// skipped, but a request with nobody left to grade is refused.
test('one who has left a club does not hold up the grades of its members', async () => {
  const { ask, get, pupils, period } = open()
  const [club] = (await get('kesiswaan', 'eskul/kegiatan')).data
  const members: { siswa_id: string }[] = (await get('kesiswaan', 'eskul', { jenis_kegiatan_id: club.id })).data
  // Comes from another class and is checked against the list, since pupils of any class may be in
  // a club.
  const other = pupils('x-akl-1').find(({ id }) => !members.some(({ siswa_id }) => siswa_id === id))!
  const save = (...ids: string[]) => {
    const grades = ids.map((siswa_id) => ({ siswa_id, predikat: 'Cukup' }))
    return ask('kesiswaan', 'POST', 'rapor/eskul', { jenis_kegiatan_id: club.id, ...period, grades })
  }
  expect((await save(other.id, members[0]!.siswa_id)).data).toEqual({ saved: 1, skipped: [other.nama_siswa] })
  expect((await save(other.id)).status).toBe(422)
})

// Results that are already stored stay in the records in both cases. They only stop being listed
// once the membership or the dimension that they hang on is gone.
test('what was graded by mistake goes from the papers with the membership, and with the dimension', async () => {
  inFirstSemester()
  const { ask, get, records } = open()
  const { siswa_id, jenis_kegiatan_id } = records.find('rapor/eskul')[0]!
  const clubs = async () => (await get('kurikulum', 'detail', { siswa_id })).data.ekstrakurikuler.length
  const dimensions = async () => {
    const rows: { projek_id: string; dimensi: string }[] = (await get('kurikulum', 'p5/nilai', { siswa_id })).data
    return rows.filter(({ projek_id }) => projek_id === 'p5-kini').map(({ dimensi }) => dimensi)
  }
  const before = await clubs()
  const [member] = records.find('attendance/anggota-kegiatan-eskul', { siswa_id, jenis_kegiatan_id })
  // Each row gives start, end and how many clubs are lost. The first left too late, on 23
  // December; the second joined in an earlier year; only the third both joined in this semester
  // and left before the cards were issued. The issue date therefore has to lie after 10 December
  // and not after the 23rd.
  for (const [sejak, sampai, lost] of [
    ['2026-09-01', '2026-12-23', 0],
    ['2025-09-01', '2026-12-10', 0],
    ['2026-09-01', '2026-12-10', 1],
  ] as const) {
    // Changes the one membership instead of adding more: a grade is dropped only if every
    // membership of pupil and club was brief.
    records.put('attendance/anggota-kegiatan-eskul', { ...member!, sejak, sampai })
    expect(await clubs()).toBe(before - lost)
  }

  expect(await dimensions()).toEqual(['Mandiri', 'Gotong Royong', 'Kreatif'])
  // The description carries theme and dimensions in brackets. Naming only Kreatif takes the other
  // two from the project, and their ratings from the list.
  await ask('kurikulum', 'PUT', 'rapor/p5/projek/p5-kini', { deskripsi: '[Tema: Kewirausahaan] [Dimensi: Kreatif]' })
  expect(await dimensions()).toEqual(['Kreatif'])
})

// Null means that nobody kept count, and 0 that the pupil was never away. With no recorded day and
// no stored summary, `summaryOf` has nothing to turn into a 0.
test('a report card tells no absences where no day was ever recorded', async () => {
  const { ask, get } = open()
  const { data: pupil } = await ask('admin', 'POST', 'academic/siswa', { nama_siswa: 'Baru', kelas_id: 'x-dkv-1' })
  const { absensi } = (await get('admin', 'detail', { siswa_id: pupil.id })).data
  expect(absensi).toEqual({ sakit: null, izin: null, alpa: null })
})

// A subject of one religion concerns only part of the class. For the others a missing grade is no
// gap, neither on the card nor in the count of pupils still to be graded.
test('each pupil is taught one religion: the other subject is neither missing from their card nor from its sheet', async () => {
  const { ask, get, pupils, records, period } = open()
  const kelas_id = 'xi-pplg-1'
  const [one, ...others] = pupils(kelas_id)
  records.put('academic/siswa', { ...one!, agama: 'KRISTEN' })
  for (const pupil of others) records.put('academic/siswa', { ...pupil, agama: 'ISLAM' })
  const { data: mapel } = await ask('kurikulum', 'POST', 'academic/mapel', {
    nama_mapel: 'Pendidikan Agama Kristen dan Budi Pekerti',
    kode_mapel: 'PAK',
  })
  // All pupils are sent, as a grade sheet would, but only one row holds a score. Spreading `false`
  // adds nothing, so the other rows carry the id alone.
  const scores = pupils(kelas_id).map(({ id }) => ({ siswa_id: id, ...(id === one!.id && { sumatif_1: 85 }) }))
  await ask('kurikulum', 'POST', 'rapor/nilai/sumatif-massal', { kelas_id, mapel_id: mapel.id, ...period, scores })

  const listed = async (siswa_id: string) =>
    (await get('walikelas', 'detail', { siswa_id })).data.nilai_akademik.some(
      (row: { mapel_id: string }) => row.mapel_id === mapel.id,
    )
  expect([await listed(one!.id), await listed(others[0]!.id)]).toEqual([true, false])
  const isIts = (row: { mapel_id: string }) => row.mapel_id === mapel.id
  // The 85 lies above the pass mark of 75, and the classmates are not taught this subject, so
  // nobody is left who needs a remedial entry.
  expect((await get('walikelas', 'remedial', { kelas_id })).data.filter(isIts)).toEqual([])
  expect((await get('walikelas', 'progres/kelas', { kelas_id })).data.find(isIts)).toMatchObject({
    total_siswa: 1,
    status: 'completed',
  })
})

// A taken-over final value is kept as long as the scores under it are the same, and worked out
// anew once one of them changes.
test('final values from an imported sheet stand when a text is corrected, and go with their scores', async () => {
  const { ask, get, pupils, records, period } = open()
  const sheet = { kelas_id: 'x-dkv-1', mapel_id: 'MTK', ...period }
  const [one, other] = pupils('x-dkv-1').map(({ id }) => id)
  const scores = { sumatif_1: 70, sumatif_2: null, sumatif_3: null, sumatif_4: null, sumatif_akhir: 70 }
  // The 90 cannot come from these scores, since 70 and 70 would give 70. That is how a kept value
  // can be told from one that was worked out again.
  const taken = { ...scores, nilai_rapor_final: 90, deskripsi_cp: '' }
  for (const siswa_id of [one!, other!]) {
    // The id has to be built as the grade book builds it, from pupil, subject and semester. Under
    // another id the row would not be found as the grade before the change.
    records.put('rapor/nilai', { ...sheet, ...taken, id: `${siswa_id}:MTK:${period.semester_id}`, siswa_id })
  }
  await ask('guru', 'POST', 'rapor/nilai/sumatif-massal', {
    ...sheet,
    scores: [
      { ...taken, siswa_id: one, deskripsi_cp: 'Tekun' },
      { ...taken, siswa_id: other, sumatif_1: 80 },
    ],
  })
  const { data } = await get('guru', 'nilai', sheet)
  const finalOf = (id?: string) => data.find((row: { siswa_id: string }) => row.siswa_id === id).nilai_rapor_final
  // The first pupil only got a text, so 90 stands. The second now has 80 and 70, which gives 75,
  // although the old 90 was sent along.
  expect([finalOf(one), finalOf(other)]).toEqual([90, 75])
  const note = { ...sheet, ...taken, siswa_id: one, catatan_remedial: 'Tugas tambahan' }
  expect((await ask('guru', 'POST', 'rapor/remedial', note)).data).toMatchObject({ nilai_rapor_final: 90 })
})

// The form sends all three counts back even if only one was altered. Those equal to the daily
// attendance must go on following it, or a leave approved later would never reach the card.
test('a homeroom note leaves the days to the attendance, but for those that were set otherwise', async () => {
  const { ask, get, pupils, period, records } = open()
  const ids = pupils('xi-pplg-1').map(({ id }) => id)
  const leaves = records.find('kurikulum/wali-kelas/permohonan-izin', { status: 'PENDING' })
  // Needs a pupil of this class whose leave is still pending, so that approving it changes the
  // daily count after the note is saved.
  const leave = leaves.find((one) => ids.includes(one.siswa_id))!
  const { siswa_id } = leave
  const read = async () => {
    const { students } = (await get('walikelas', 'leger', { kelas_id: 'xi-pplg-1' })).data
    return students.find((one: LegerStudent) => one.siswa_id === siswa_id) as LegerStudent
  }
  const { sakit, izin, alpa } = await read()
  // Only `alpa` departs from the daily count, by three days. The other two are sent just as they
  // were read.
  const note = { siswa_id, ...period, sakit, izin, alpa: alpa! + 3, catatan_wali: 'Rajin.' }
  await ask('walikelas', 'PUT', 'rapor/ringkasan', note)
  await ask('walikelas', 'PATCH', `kurikulum/wali-kelas/permohonan-izin/${leave.id}/status`, { status: 'DISETUJUI' })
  const after = await read()
  // Two counts must equal the daily reference as it is now, while `alpa` keeps what was set. The
  // next check shows that the approval really moved one of them.
  expect(after).toMatchObject({ ...after.referensi_absensi_harian, alpa: alpa! + 3 })
  expect([after.sakit, after.izin]).not.toEqual([sakit, izin])
})

// Grades without a stored row are worked out from the class, so a move could change them.
// `workedOutFor` goes back to the former class if the pupil left it within the semester asked for.
test('a pupil who changes class takes the grades of that semester along, and of no other', async () => {
  const { ask, get, pupils, records } = open()
  const siswa = pupils('x-akl-1')[0]!
  const { id } = siswa
  const mathsOf = async () => {
    const { siswa, nilai_akademik } = (await get('kurikulum', 'detail', { siswa_id: id })).data
    return [siswa.kelas_id, nilai_akademik.find((row: { mapel_id: string }) => row.mapel_id === 'MTK').nilai_akhir]
  }
  const [, grade] = await mathsOf()
  expect(grade).toBeGreaterThan(0)
  // A move that ended in an earlier semester must be ignored. If it counted, the grade would be
  // worked out for the culinary class instead.
  records.put('academic/siswa', { ...siswa, kelas_sebelumnya: [{ kelas_id: 'xi-kul-1', sampai: '2025-10-14' }] })
  expect(await mathsOf()).toEqual(['x-akl-1', grade])
  // Now the move falls in the running semester: the card names the new class, and the grade is
  // still that of X AKL 1.
  await ask('kurikulum', 'PUT', `academic/siswa/${id}`, { kelas_id: 'x-dkv-1' })
  expect(await mathsOf()).toEqual(['x-dkv-1', grade])
})

// Nothing was saved for the class before its semester ended, so the list of pupils cannot be drawn
// from grades and has to come from where they sat then.
test('a sheet that is first filled in after its semester lists who sat in the class then', async () => {
  inFirstSemester()
  const { ask, pupils, period, records } = open()
  const then = pupils('x-dkv-1')
  const { tahun_pelajaran_id } = period
  const { data: next } = await ask('admin', 'POST', 'academic/semester', { nama_semester: 'Genap', tahun_pelajaran_id })
  // Activating the next semester comes before the move. In the other order the pupil would have
  // changed class within the first semester.
  await ask('admin', 'PUT', `academic/semester/${next.id}/activate`)
  await ask('admin', 'PUT', `academic/siswa/${then[0]!.id}`, { kelas_id: 'x-dkv-2' })
  expect(records.get('academic/siswa', then[0]!.id)!.kelas_id).toBe('x-dkv-2')
  // `period` still names the first semester. The limit keeps the class on one page, as the check
  // compares the full number of pupils, the one who moved included.
  const listed = new URLSearchParams({ kelas_id: 'x-dkv-1', ...period, limit: '100' })
  expect((await ask('guru', 'GET', `academic/siswa?${listed.toString()}`)).data).toHaveLength(then.length)
})

// Such an assignment names no class, so `mayHave` has to decide for each class whether the subject
// reaches its cards.
test('a subject assigned to the whole school is on the cards of those classes that may have it', async () => {
  const { ask, get, records } = open()
  const isOnCards = async (kelas_id: string, subject: string) =>
    (await get('kurikulum', 'leger', { kelas_id })).data.mapel.some(
      ({ mapel_id }: { mapel_id: string }) => mapel_id === subject,
    )
  const assign = (mapel_id: string, more = {}) =>
    ask('kurikulum', 'POST', 'kurikulum/guru-mapel', { guru_id: 'guru-020', mapel_id, ...more })
  // The year's curriculum names neither the restaurant service of the culinary classes nor Japanese.
  records.put('academic/mapel', { id: 'JPN', nama_mapel: 'Bahasa Jepang', kelompok: 'MATA PELAJARAN UMUM' })
  for (const subject of ['K-AKL', 'KUL2', 'JPN']) await assign(subject)
  const found = []
  for (const subject of ['K-AKL', 'KUL2', 'JPN']) found.push(await isOnCards('xi-pplg-1', subject))
  // For XI PPLG 1, K-AKL is in the curriculum but not for its major, KUL2 is vocational while the
  // class has vocational subjects of its own, and Japanese is a general subject that the
  // curriculum does not know. Only the last is for all. K-AKL still reaches the accounting class.
  expect([...found, await isOnCards('xi-akl-1', 'K-AKL')]).toEqual([false, false, true, true])
  // With a major named, a vocational subject that the curriculum does not know is accepted for the
  // classes of that major.
  await assign('KUL2', { jurusan_id: 'KUL' })
  expect(await isOnCards('xi-kul-1', 'KUL2')).toBe(true)
})

// The pupil has MTK in the earlier years and MTK12 in the last. Both have the same name and must
// be joined into one line, with one average over all semesters.
test('a subject that is kept once for each grade is one on transcript and grade list', async () => {
  const { ask, get, records, pupils } = open()
  records.put('academic/mapel', {
    ...records.get('academic/mapel', 'MTK')!,
    id: 'MTK12',
    kode_mapel: 'MTK12',
    tingkat: 12,
  })
  for (const row of records.find('kurikulum/guru-mapel', { kelas_id: 'xii-pplg-1', mapel_id: 'MTK' }))
    records.put('kurikulum/guru-mapel', { ...row, mapel_id: 'MTK12' })
  const siswa_id = pupils('xii-pplg-1')[0]!.id
  const { transkrip } = (await get('kurikulum', 'transkrip', { siswa_id })).data
  const { rombel } = (await ask('tu', 'GET', 'correspondence/dkn/matriks?kelas_id=xii-pplg-1')).data
  // The two lists keep the name under different fields, hence the parameter. Finding two entries
  // would mean that the subject was split by its id.
  const named = (list: Record<string, unknown>[], field: string) => list.filter((one) => one[field] === 'Matematika')
  expect(named(transkrip, 'mapel_name')).toMatchObject([{ rata_rata_mapel: expect.any(Number) }])
  expect(named(rombel[0].mapel, 'nama')).toHaveLength(1)
})

// A hidden subject keeps its teacher and its assignment, so it would stay on the list of open work
// if only assignments were looked at.
test('nobody waits for the grades of a subject that report cards hide', async () => {
  const { get, records } = open()
  const of = { kelas_id: 'xi-akl-1' }
  const waiting = async () =>
    (await get('kurikulum', 'progres/kelas', of)).data.map(({ mapel_id }: { mapel_id: string }) => mapel_id)
  // Makes sure that the subject was waited for at first; otherwise its absence at the end would
  // prove nothing.
  expect(await waiting()).toContain('SEJ')
  for (const row of records.find('kurikulum/struktur', { mapel_id: 'SEJ' }))
    records.put('kurikulum/struktur', { ...row, is_active: false })
  expect(await waiting()).not.toContain('SEJ')
  // The ledger must still list its pupils when one of the subjects has been taken out.
  expect((await get('kurikulum', 'leger', of)).data.students.length).toBeGreaterThan(0)
})

// Without registrations from earlier semesters every pupil of grade XI looks as if he had just
// arrived. That must not be read as a transfer.
test("in a school's first year here nobody is marked as transferred", async () => {
  const { get, records, period } = open()
  const marks = async () =>
    (await get('kurikulum', 'leger', { kelas_id: 'xi-akl-1' })).data.students.map(
      ({ is_pindahan }: { is_pindahan: boolean }) => is_pindahan,
    )
  for (const { id, semester_id } of records.find('academic/siswa-akademik'))
    if (semester_id !== period.semester_id) records.remove('academic/siswa-akademik', id)
  // Comparing sets also fails on an empty ledger, which a check of each mark alone would let pass.
  expect(new Set(await marks())).toEqual(new Set([false]))
})

// Closing a class takes it from the work of the present semester, but its teacher must still reach
// the sheets of those in which it was open.
test('a class that has been closed since keeps its sheets of earlier semesters', async () => {
  const { ask, records, period } = open()
  const then = 'tp-2025-genap'
  const kelas = records.get('academic/kelas', 'xii-akl-1')!
  records.put('kurikulum/guru-mapel', {
    id: 'lama',
    guru_id: 'guru-020',
    mapel_id: 'MTK',
    kelas_id: kelas.id,
    semester_id: then,
  })
  records.put('academic/kelas', { ...kelas, is_active: false })
  const classes = async (semester_id: string) => {
    // Asks without `get`, which would add the active year; `semesterIn` refuses a semester of
    // another year beside it.
    const { data } = await ask('kurikulum', 'GET', `rapor/progres/guru?guru_id=guru-020&semester_id=${semester_id}`)
    return data.tasks.map(({ kelas_id }: { kelas_id: string }) => kelas_id)
  }
  expect(await classes(then)).toContain(kelas.id)
  expect(await classes(period.semester_id)).not.toContain(kelas.id)
})

// Staying in XI makes the new odd semester the pupil's third once more: (11 - 10) * 2 + 1 = 3. Two
// semesters then compete for one column of the transcript.
test('who repeats a grade keeps the results of the first time until there are new ones', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-06-16T05:00:00Z') })
  const { ask, records } = openTrial()
  const { data: next } = await ask('admin', 'POST', 'academic/tahun-pelajaran', { tahun: '2027/2028' })
  const [repeater, classmate] = records.find('academic/siswa', { kelas_id: 'xi-akl-1', status: 'AKTIF' })
  // Returns the year printed over the third column together with its grade, so that a new heading
  // over an old result, or the reverse, is noticed.
  const third = async () => {
    const { headers, transkrip } = (await ask('kurikulum', 'GET', `rapor/transkrip?siswa_id=${repeater!.id}`)).data
    const maths = transkrip.find(({ mapel_id }: { mapel_id: string }) => mapel_id === 'MTK')
    return [headers[2].sublabel, maths.nilai_per_semester['Smt 3']]
  }
  const before = await third()
  // Moves the clock into the new school year before its first semester is created as the active
  // one. `before` was read while the old year was still running.
  vi.setSystemTime(new Date('2027-07-14T05:00:00Z'))
  const odd = { nama_semester: 'Ganjil', tahun_pelajaran_id: next.id, is_active: true }
  const { data: semester } = await ask('admin', 'POST', 'academic/semester', odd)
  const sheet = { kelas_id: 'xi-akl-1', mapel_id: 'MTK', semester_id: semester.id }
  const grade = (siswa_id: string) =>
    ask('kurikulum', 'POST', 'rapor/nilai/sumatif-massal', { ...sheet, scores: [{ siswa_id, sumatif_1: 91 }] })
  // A classmate is graded first. The sheet of the class then exists, but the repeater has no
  // result in it, so the column must keep the old year and grade.
  await grade(classmate!.id)
  expect(await third()).toEqual(before)
  await grade(repeater!.id)
  // With a grade of the pupil's own, heading and value change together to the new year.
  expect(await third()).toEqual(['2027/2028', expect.any(Number)])
})
