/*
 * Tests sessions from the rules up to whole pages. The first part calls the pure functions of
 * `rules` and `sessionForm` with small made-up sessions. The later part opens pages or dialogs
 * against a test school, whose records many tests change before signing in, and then checks the
 * text on screen and the requests that were sent. Several expected values are worked out from the
 * school's own data, so guards make sure that this data can tell right from wrong.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import { answerOnce, hearColleagues, openApp, openNewSchool, requests, signIn, visit } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { answer, choose, column, fillIn, gone, press, row, rowAction, user } from '@tests/screen'
import { expect, onTestFinished, test } from 'vitest'

import { useAuthStore } from '@/core/session'
import { cbtApi } from '@/exams/api'
import { isFollowUp, type CbtEvent, type JadwalUjian } from '@/exams/rules'
import { raporApi } from '@/grades/api'
import { siswaApi } from '@/students/api'

import CbtMultiClassRemedialModal from './CbtMultiClassRemedialModal'
import CbtRemedialModal from './CbtRemedialModal'
import CbtTransferRaporModal from './CbtTransferRaporModal'
import {
  countedScoreOf,
  groupFollowUpSessions,
  mainSessionOf,
  mayActivateNow,
  sessionRights,
  usualSlotOf,
} from './rules'
import { sessionBody, sessionValues, windowAfter } from './sessionForm'

/**
 * A partial session, cast to the full type. Its bank has the session's own id, so two of these
 * never share a paper by accident, and its two classes bring the rules for several rooms into
 * play.
 */
const session = (id: string, nama_sesi: string, setting_keamanan = {}) =>
  ({ id, nama_sesi, bank_soal_id: id, durasi_menit: 60, target_kelas_ids: ['a', 'b'], setting_keamanan }) as JadwalUjian

// Of an edit that just empties the proctor, two settings may be sent. `wholeBody` sets the
// proctor's name and number to null as well, but the stored session had none, so those are no
// changes. Supervisor, signature, rooms and maker must not appear at all.
test("an edit leaves the committee's work alone, and a removed proctor goes with the signature", () => {
  const kept = {
    created_by_guru_id: 'maker',
    token_refresh_interval: 5,
    pengawas_1_id: 'plotted',
    tanda_tangan_pengawas_1: 'signed',
    kelas_room_map: { a: { slot_ruang: 'R.01', nama_ruang: 'Ruang 01' } },
  }
  // The proctor is stored under `pengawas_2_id` alone; `sessionValues` falls back to it for
  // `proktor_id`, which makes the empty value an edit.
  const jadwal = session('s', 'PSAS', { ...kept, pengawas_2_id: 'proctor', tanda_tangan_proktor: 'signed' })
  const values = { ...sessionValues(jadwal, undefined, 'me'), proktor_id: '' }
  const { setting_keamanan } = sessionBody(values, { guruId: 'me', classes: [], teachers: [] }, jadwal)
  expect(setting_keamanan).toEqual({ pengawas_2_id: null, tanda_tangan_proktor: null })
})

// "Kelas A" is the standard name for class A, so it becomes "Kelas B". "Lab 1" was typed by
// somebody and stays.
test('a session that moves to another class moves to its room, unless one was named', () => {
  const classes = ['A', 'B'].map((name) => ({ id: name.toLowerCase(), nama_kelas: name }))
  const roomAfter = (ruang_ujian: string) => {
    const jadwal = { ...session('s', 'UH', { ruang_ujian }), target_kelas_ids: ['a'] }
    const values = { ...sessionValues(jadwal, undefined, 'me'), target_kelas_ids: ['b'] }
    const { setting_keamanan } = sessionBody(values, { guruId: 'me', classes, teachers: [] }, jadwal)
    // An edit sends changes only, so the old room stands in where no room was sent.
    return { ruang_ujian, ...setting_keamanan }.ruang_ujian
  }
  expect(['Kelas A', 'Lab 1'].map(roomAfter)).toEqual(['Kelas B', 'Lab 1'])
})

// Both names have to change together, and sending the form back untouched must send no settings at
// all.
test('a room that is changed changes the name that students are told, too', () => {
  const jadwal = session('s', 'PSAS', { ruang_ujian: 'R.19', ruang_ujian_nama: 'Ruang 19' })
  const after = (ruang_ujian: string) =>
    sessionBody(
      { ...sessionValues(jadwal, undefined, ''), ruang_ujian },
      { guruId: '', classes: [], teachers: [] },
      jadwal,
    )
  expect(after('Lab 2').setting_keamanan).toEqual({ ruang_ujian: 'Lab 2', ruang_ujian_nama: 'Lab 2' })
  expect(after('R.19').setting_keamanan).toEqual({})
})

// The window is 120 minutes. 100 fit in it, 150 push the end to 16:05, and a start at 14:00
// carries it to 16:00. A mistyped 900 corrected to 90 falls back to 15:35. An end set to 15:00
// makes the window 85, which still holds 80 minutes.
test.each([
  [{ durasi_menit: '100' }, {}, '15:35'],
  [{ durasi_menit: '150' }, {}, '16:05'],
  [{ tanggal_mulai: '2026-11-30T14:00' }, {}, '16:00'],
  [{ durasi_menit: '900' }, { durasi_menit: '90' }, '15:35'],
  [{ tanggal_selesai: '2026-11-30T15:00' }, { durasi_menit: '80' }, '15:00'],
])('a window from 13:35 to 15:35 that is changed by %j and %j ends at %s', (first, then, end) => {
  const stored = { tanggal_mulai: '2026-11-30T13:35', tanggal_selesai: '2026-11-30T15:35', durasi_menit: '90' }
  // Applies a change as a form would: first what was typed, then what `windowAfter` derives from
  // it, so that the second change starts from the result of the first.
  const after = (values: typeof stored & { window: number }, changes: Partial<typeof stored>) => ({
    ...values,
    ...changes,
    ...windowAfter(values, changes),
  })
  expect(after(after({ ...stored, window: 120 }, first), then).tanggal_selesai).toBe(`2026-11-30T${end}`)
})

// `r1` names its parent by id. `r2` has just its name, which matches "UH (X 10)" once the prefix
// is cut off. `r3` matches nothing and has to stay a row of its own, or nobody could find it.
test('follow-ups fold under their session, by id or by name; others stay rows', () => {
  const sessions = [
    session('10', 'UH (X 10)'),
    session('2', 'UH (X 2)'),
    session('r1', 'Ulang', { is_remedial: true, parent_jadwal_id: '2' }),
    session('r2', '[REMEDIAL] UH (X 10)'),
    session('r3', '[REMEDIAL] Lain (X 11)'),
  ]
  // Teacher scope also sorts the rows, and by number: X 2 comes before X 10, which plain text
  // order would reverse.
  const shown = (expanded: string[]) => groupFollowUpSessions(sessions, expanded, true).rows.map(({ id }) => id)
  expect(shown([])).toEqual(['2', '10', 'r3'])
  expect(shown(['2', '10'])).toEqual(['2', 'r1', '10', 'r2', 'r3'])
})

// The 34 participants are there to show that their number does not matter: for an owner who is no
// manager, the status decides.
test('a teacher changes an own session until it is opened, however many are to sit it', () => {
  const viewer = { guruId: 'me', userId: '', isManager: false, isTeacherScope: true, isLocked: false }
  const own = { ...session('s', 'UH', { created_by_guru_id: 'me' }), _count: { Peserta: 34 } }
  const mayEdit = (status: JadwalUjian['status']) => sessionRights({ ...own, status }, viewer).edit
  expect([mayEdit('DRAFT'), mayEdit('ACTIVE')]).toEqual([true, false])
})

// The session's name tells no kind of exam, so the answer has to come from the event. A paper with
// that status or that code counts as an own test and gets `sumatif_1` even during a mid-term. A
// column set on the session beats both.
test.each([
  ['Asesmen Tengah Semester', {}, {}, 'sumatif_2'],
  ['Asesmen Sumatif Akhir Semester', {}, {}, 'sumatif_akhir'],
  ['Asesmen Tengah Semester', { status: 'DRAFT' }, {}, 'sumatif_1'],
  ['Asesmen Tengah Semester', { kode_bank: 'CBT-2026-4711' }, {}, 'sumatif_1'],
  ['Asesmen Tengah Semester', {}, { target_rapor_slot: 'sumatif_3' }, 'sumatif_3'],
])('during "%s", scores of a paper %j with %j are offered to %s', (nama_event, BankSoal, settings, slot) => {
  const jadwal = { ...session('s', '[REMEDIAL] Matematika', settings), BankSoal } as JadwalUjian
  expect(usualSlotOf(jadwal, { nama_event } as CbtEvent)).toBe(slot)
})

// `earlier` is another remedial on the same paper, and must not be taken for the test that was
// sat. `other` has nothing to do with either. The parent is found by session id in one case and by
// paper in the other.
test.each([{ parent_jadwal_id: 'sat' }, { parent_bank_soal_id: 'sat' }])(
  'a remedial with %j follows its test',
  (parent) => {
    const remedial = session('r', '[REMEDIAL] UH', { is_remedial: true, ...parent })
    const sat = session('sat', 'UH', { target_rapor_slot: 'sumatif_akhir' })
    const earlier = { ...remedial, id: 'r0', bank_soal_id: 'sat' }
    expect(mainSessionOf(remedial, [session('other', 'UH'), earlier, sat, remedial])).toBe(sat)
  },
)

test('a supervisor whose device has a wrong clock can open an exam in its time', () => {
  const page = globalThis as { __SERVER_TIME_OFFSET__?: number }
  // The device runs three hours ahead of the server.
  page.__SERVER_TIME_OFFSET__ = 3 * 3_600_000
  // The offset is global, so it has to go even if the test fails, or later tests would run on the
  // wrong time.
  onTestFinished(() => {
    delete page.__SERVER_TIME_OFFSET__
  })
  // `minutes` counts from the server's present: taking off 180 undoes the device's lead.
  const moment = (minutes: number) => new Date(Date.now() + (minutes - 180) * 60_000).toISOString()
  const opens = (from: number, to: number) =>
    mayActivateNow({ tanggal_mulai: moment(from), tanggal_selesai: moment(to) } as JadwalUjian)
  // The first session began ten minutes ago by the server. The second looks current on the device,
  // but is 170 minutes away, far more than the 30 minutes of grace.
  expect([opens(-10, 80), opens(170, 260)]).toEqual([true, false])
})

test('a remedial session is for those below its own pass mark, and scores go to the chosen column', async () => {
  const records = openNewSchool().store.of('cakrawala')
  // What a session prefers is only where the choice begins.
  for (const jadwal of records.find('cbt/jadwal', { status: 'COMPLETED' })) {
    // Prefers another column than the one chosen later, so that the transfer shows whose word
    // counts.
    const setting_keamanan = { ...jadwal.setting_keamanan, target_rapor_slot: 'sumatif_4' as const }
    records.put('cbt/jadwal', { ...jadwal, setting_keamanan })
  }
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  visit('/cbt/jadwal')
  const source = (await cbtApi.getJadwalList({ guru_id: 'guru-guru' })).find(({ status }) => status === 'COMPLETED')!
  const scores = (await cbtApi.getPesertaList(source.id)).map((one) => [one.siswa_id, countedScoreOf(one)] as const)
  // Who has no counted score is taken as -1 and falls below any mark, so the absent are called as
  // well.
  const below = (limit: number) => scores.filter(([, score]) => (score ?? -1) < limit).map(([id]) => id)
  // Guards the data: if nobody scored between 75 and 90, a mark of 90 would prove nothing.
  expect(below(90).length).toBeGreaterThan(below(75).length)
  await rowAction(source.nama_sesi, 'Remedial')
  await fillIn('Ambang KKTP', '90')
  await press(`Terbitkan untuk ${below(90).length} Siswa`)
  await screen.findByText('Sesi remedial berhasil diterbitkan')
  // The dialog has to be gone before the next one opens, or later presses could hit the wrong one.
  await gone(/^Terbitkan untuk/)
  expect(requests('post', '/cbt/jadwal')[0]!.body).toMatchObject({
    bank_soal_id: source.bank_soal_id,
    setting_keamanan: { parent_jadwal_id: source.id, kktp_threshold: 90, target_siswa_ids: below(90) },
  })

  const grades = await raporApi.getNilai({
    kelas_id: source.target_kelas_ids[0]!,
    mapel_id: source.BankSoal!.mapel_id,
    tahun_pelajaran_id: source.tahun_pelajaran_id!,
    semester_id: source.semester_id!,
  })
  const currentOf = (id: string) => Number(grades.find(({ siswa_id }) => siswa_id === id)?.sumatif_2 ?? 0)
  // A transfer only raises: a score that is equal to or below the present value is left out, and
  // an empty column counts as 0.
  const raised = scores.filter(([id, score]) => (score ?? 0) > currentOf(id)).map(([id]) => id)
  // Guards the data again: some scores must not raise anything, or the list of skipped students
  // would stay empty.
  expect(raised.length).toBeLessThan(scores.filter(([, score]) => score).length)
  await rowAction(source.nama_sesi, 'Transfer Rapor')
  await choose('Kolom Rapor', /^Sumatif 2/)
  // Rounding starts switched on, so this press turns it off, as `bulatkan: false` confirms below.
  await press('Bulatkan nilai')
  // Three clicks go from everybody to nobody and back. The last selection also holds students
  // whose value would not rise; they are reported as skipped, and the button counts just the
  // others.
  const all = await screen.findByLabelText('Pilih semua')
  await user.click(all)
  await user.click(all)
  await screen.findByText('Transfer 0 Nilai')
  await user.click(all)
  await screen.findByText(/^\d+ siswa yang dipilih dilewati/)
  await press(`Transfer ${raised.length} Nilai`)
  // The column may hold an earlier test.
  await answer('Ya, Ganti')
  await screen.findByText(/^Berhasil mentransfer/)
  expect(requests('post').at(-1)).toMatchObject({
    path: expect.stringContaining(source.id),
    body: { target_slot: 'sumatif_2', bulatkan: false, siswa_ids: raised },
  })
})

test('a teacher brings the scores of own classes into the grade book, also from a colleague’s paper', async () => {
  const records = openNewSchool().store.of('cakrawala')
  const jadwal = records.get('cbt/jadwal', 'sesi-1-x-akl-1')!
  // One session for two classes, which are about to have different teachers.
  records.put('cbt/jadwal', { ...jadwal, target_kelas_ids: ['x-akl-1', 'x-titl-1'] })
  const [sat] = records.find('cbt/peserta', { jadwal_ujian_id: jadwal.id, status: 'FINISHED' })
  const [other, absent] = records.find('academic/siswa', { kelas_id: 'x-titl-1' })
  // Gives one student of each class a finished sitting with 100, so that both have a score worth
  // transferring. `absent` gets none and can be called to the remedial later.
  for (const siswa_id of [sat!.siswa_id, other!.id])
    records.put('cbt/peserta', { ...sat!, id: `${jadwal.id}_${siswa_id}`, siswa_id, nilai_akhir: 100 })
  const [assigned] = records.find('kurikulum/guru-mapel', { kelas_id: 'x-akl-1', mapel_id: 'MTK' })
  // The present teachers are removed first, so that `guru-pembimbing` is the one who has this
  // subject in the second class.
  for (const row of records.find('kurikulum/guru-mapel', { kelas_id: 'x-titl-1', mapel_id: 'MTK' }))
    records.remove('kurikulum/guru-mapel', row.id)
  records.put('kurikulum/guru-mapel', { ...assigned!, id: 'taken', kelas_id: 'x-titl-1', guru_id: 'guru-pembimbing' })

  async function transferAs(name: string) {
    await useAuthStore.getState().loginAction(`${name}@sekolah.test`, 'rahasia')
    visit('/cbt/jadwal')
    await rowAction(jadwal.nama_sesi, 'Transfer Rapor')
    await choose('Kolom Rapor', /^Sumatif 4/)
    // The pattern refuses a zero, so the press waits until the scores have been compared.
    await press(/^Transfer [1-9]\d* Nilai$/)
    await answer('Ya, Ganti')
    await screen.findByText(/^Berhasil mentransfer/)
    return (requests('post').at(-1)!.body as { siswa_ids: string[] }).siswa_ids
  }
  // The colleague may transfer the own class's score, and not that of the class next door, though
  // both sat the same session.
  expect(await transferAs('pembimbing')).toEqual([other!.id])
  // The minutes would call the colleague's class absent.
  expect((await cbtApi.getJadwalById(jadwal.id)).target_kelas_ids).toEqual(['x-titl-1'])
  const mine = await transferAs('guru')
  expect(mine).toContain(sat!.siswa_id)
  expect(mine).not.toContain(other!.id)

  // To a remedial, who wrote the paper can also call a colleague's students. Nobody is proposed who came from another
  // class after the exam.
  const [moved] = records.find('academic/siswa', { kelas_id: 'x-akl-2' })
  // Moves a student into the first class after the exam, with an account other than the two
  // teachers'.
  await useAuthStore.getState().loginAction('kurikulum@sekolah.test', 'rahasia')
  await siswaApi.update(moved!.id, { kelas_id: 'x-akl-1' })
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  visit('/cbt/jadwal')
  await rowAction(jadwal.nama_sesi, 'Remedial')
  // The absent student of the colleague's class is not ticked beforehand; the click adds them.
  await user.click(await screen.findByText(absent!.nama_siswa))
  await press(/^Terbitkan untuk [1-9]\d* Siswa$/)
  await screen.findByText('Sesi remedial berhasil diterbitkan')
  const { target_kelas_ids, setting_keamanan } = requests('post', '/cbt/jadwal').at(-1)!.body as JadwalUjian
  // Adding one student also brings that student's class into the remedial.
  expect(target_kelas_ids).toEqual(['x-akl-1', 'x-titl-1'])
  const called = records.find('academic/siswa', { kelas_id: 'x-titl-1' }).map(({ id }) => id)
  // From the colleague's class nobody comes along but the student who was clicked.
  expect(setting_keamanan.target_siswa_ids!.filter((id) => called.includes(id))).toEqual([absent!.id])
  expect(setting_keamanan.target_siswa_ids).not.toContain(moved!.id)

  // The colleague can call them, too, and runs and signs for that session.
  await useAuthStore.getState().loginAction('pembimbing@sekolah.test', 'rahasia')
  visit('/cbt/jadwal')
  await rowAction(jadwal.nama_sesi, 'Remedial')
  await press(/^Terbitkan untuk [1-9]\d* Siswa$/)
  await screen.findByText('Sesi remedial berhasil diterbitkan')
  const [own] = records
    .find('cbt/jadwal')
    .filter((one) => one.setting_keamanan.created_by_guru_id === 'guru-pembimbing')
  // The colleague's remedial, left as proposed, calls students of the own class alone.
  expect(own!.setting_keamanan.target_siswa_ids!.filter((id) => !called.includes(id))).toEqual([])
  expect(own!.setting_keamanan.guru_mapel_nama).toBe(records.get('academic/guru', 'guru-pembimbing')!.nama_guru)
  // The token comes back to the signed-in colleague, who needs it to run the session.
  expect((await cbtApi.getJadwalById(own!.id)).token_ujian).toBeTruthy()
})

// The first value just names the test. Both cases go the same way, once with a paper that belongs
// to an event and once with one that does not.
test.each([
  ['paper', 'event-aktif'],
  ['daily test', null],
])('a %s older than its semester is listed there, with a remedial for all its classes', async (_, event_id) => {
  const records = openNewSchool().store.of('cakrawala')
  const written = records.get('cbt/bank-soal', 'bank-mtk-x')!
  const earlier = records.get('cbt/bank-soal', 'bank-lalu')!
  const { tahun_pelajaran_id, semester_id } = earlier
  // Moves the paper to an earlier period while its sessions stay where they are. `written` still
  // holds the old values, which the checks below compare with.
  records.put('cbt/bank-soal', { ...written, tahun_pelajaran_id, semester_id, event_id })
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  visit('/cbt/bank-soal')
  await rowAction(written.kode_bank, 'Remedial Akbar')
  await press(/^Terbitkan untuk [1-9]\d* Siswa$/)
  await screen.findByText('Sesi remedial berhasil diterbitkan')
  const {
    bank_soal_id,
    semester_id: satIn,
    target_kelas_ids: classes,
    setting_keamanan,
  } = requests('post', '/cbt/jadwal')[0]!.body as JadwalUjian
  const students = await siswaApi.getAll({ status: 'AKTIF', limit: 2000 })
  const sitting = students.filter(({ id }) => setting_keamanan.target_siswa_ids!.includes(id))
  expect(setting_keamanan.parent_bank_soal_id).toBe(bank_soal_id)
  // The remedial is held in the semester in which the paper was sat, not in the one that the paper
  // was moved to.
  expect(satIn).toBe(written.semester_id)
  expect(classes.length).toBeGreaterThan(1)
  expect(classes).not.toContain('x-titl-1') // a colleague's
  // Compared as sets, since order does not matter: the classes are exactly those of the students
  // called, so no class is listed without a student.
  expect(new Set(classes)).toEqual(new Set(sitting.map(({ kelas_id }) => kelas_id)))
})

// The teacher is a co-author of this bank, not its owner, and has to be able to create the session
// and to change it afterwards.
test('a co-author calls those to a remedial who sat the shared paper, and prolongs it', async () => {
  await signIn('guru@sekolah.test')
  const bank = await cbtApi.getBankSoalById('bank-mtk-xi')
  showDialog(<CbtMultiClassRemedialModal bank={bank} period={bank} onClose={() => {}} />)
  await press(/^Terbitkan untuk [1-9]\d* Siswa$/)
  await waitFor(() => expect(requests('post', '/cbt/jadwal')).toHaveLength(1))
  const remedial = (await cbtApi.getJadwalList({ guru_id: 'guru-guru' })).find(isFollowUp)!
  // One hour later. Reading the session back proves that the new end was stored and not just
  // accepted.
  const tanggal_selesai = new Date(Date.parse(remedial.tanggal_selesai) + 3_600_000).toISOString()
  await cbtApi.updateJadwal(remedial.id, { tanggal_selesai })
  expect((await cbtApi.getJadwalById(remedial.id)).tanggal_selesai).toBe(tanggal_selesai)
})

// The sessions are listed under the paper's owner. A dialog that asked with the co-author's own id
// would miss them.
test("a co-author's dialogs look for a shared paper's sessions as its owner's", async () => {
  await signIn('guru@sekolah.test')
  const jadwal = await cbtApi.getJadwalById('sesi-2-xi-akl-1')
  const bank = jadwal.BankSoal!
  showDialog(<CbtMultiClassRemedialModal bank={bank} period={jadwal} onClose={() => {}} />)
  showDialog(<CbtRemedialModal jadwal={jadwal} onClose={() => {}} />)
  // The transfer dialog gets the session marked as a remedial, since a remedial has another
  // session to look up.
  const remedial = { ...jadwal, setting_keamanan: { is_remedial: true } }
  showDialog(<CbtTransferRaporModal jadwal={remedial} onClose={() => {}} />)
  const asked = () => requests('get', '/cbt/jadwal').map(({ query }) => query.guru_id)
  // Three dialogs are open, so three requests have to carry the owner's id.
  await waitFor(() => expect(asked().filter((id) => id === bank.guru_id)).toHaveLength(3))
})

// Both dialogs have to find the remedial through `parent_jadwal_id`, since its paper is a
// different one and a search by paper would pass it by.
test.each([
  ['the session', (jadwal: JadwalUjian) => <CbtRemedialModal jadwal={jadwal} onClose={() => {}} />],
  [
    'all classes',
    (jadwal: JadwalUjian) => <CbtMultiClassRemedialModal bank={jadwal.BankSoal!} period={jadwal} onClose={() => {}} />,
  ],
])("a remedial of %s calls nobody who has passed one with a co-author's own paper", async (_, dialog) => {
  const records = openNewSchool().store.of('cakrawala')
  const jadwal = records.get('cbt/jadwal', 'sesi-2-xi-akl-1')!
  const [siswa] = records.find('academic/siswa', { kelas_id: 'xi-akl-1' })
  // Any finished sitting serves as a pattern; the ids and scores that matter are replaced below.
  const sat = { ...records.find('cbt/peserta', { status: 'FINISHED' })[0]!, siswa_id: siswa!.id }
  const setting_keamanan = { is_remedial: true, parent_jadwal_id: jadwal.id, target_siswa_ids: [siswa!.id] }
  const status = 'COMPLETED'
  records.put('cbt/jadwal', { ...jadwal, status })
  records.put('cbt/jadwal', { ...jadwal, status, id: 'own', bank_soal_id: 'bank-sendiri', setting_keamanan })
  records.put('cbt/peserta', { ...sat, id: `${jadwal.id}_${siswa!.id}`, jadwal_ujian_id: jadwal.id, nilai_akhir: 40 })
  // 40 in the test and 90 in the remedial: the row has to show the later pass, not the first
  // score.
  records.put('cbt/peserta', { ...sat, id: `own_${siswa!.id}`, jadwal_ujian_id: 'own', nilai_akhir: 90 })
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  showDialog(dialog(await cbtApi.getJadwalById(jadwal.id)))
  expect((await row(siswa!.nama_siswa)).getByText('90,0 · Tuntas')).toBeTruthy()
})

test('who had not handed in when a session was closed is called to the make-up', async () => {
  await signIn('guru@sekolah.test')
  const jadwal = await cbtApi.getJadwalById('sesi-1-x-akl-1')
  // The real list is read before it is replaced, so that names and ids stay those of the school.
  const [absent, ...others] = await cbtApi.getPesertaList(jadwal.id)
  // One student was still working, and the others finished with 90. Without that unfinished
  // sitting nobody would need calling, so the count of 1 can mean no one else.
  const data = [
    { ...absent, status: 'IN_PROGRESS' },
    ...others.map((one) => ({ ...one, status: 'FINISHED', nilai_akhir: 90 })),
  ]
  answerOnce('get', `/cbt/jadwal/${jadwal.id}/peserta`, { body: { success: true, data } })
  showDialog(<CbtRemedialModal jadwal={jadwal} onClose={() => {}} />)
  expect(await screen.findByText('Terbitkan untuk 1 Siswa')).toBeTruthy()
  expect(screen.getAllByText('Susulan')).toHaveLength(1)
})

// The length is checked because the message must appear once, not once for each part of the page.
test('a new school without a school year has no sessions yet', async () => {
  await openApp('/cbt/jadwal', 'admin@sekolah2.test')
  expect(await screen.findAllByText('Belum ada sesi ujian pada periode ini')).toHaveLength(1)
})

test('a teacher finds an earlier bank in its period, takes one over, and imports a pasted question', async () => {
  await openApp('/cbt/bank-soal', 'guru@sekolah.test')
  const current = expect.stringContaining('PSAS - Matematika Tingkat X')
  const banks = () => column('Kode & Judul Bank Soal')
  await waitFor(() => expect(banks()).toContainEqual(current))
  await choose('Periode akademik', /2025\/2026 • Genap/)
  // An exact list, unlike the checks around it: the earlier period must not show the current bank
  // as well.
  await waitFor(() => expect(banks()).toEqual([expect.stringContaining('PSAT - Matematika Tingkat X')]))
  await choose('Periode akademik', /⭐/)
  await waitFor(() => expect(banks()).toContainEqual(current))

  await press('Rollover')
  // Looked up inside the dialog, so that checkboxes on the page behind it do not count.
  const boxes = await within(await screen.findByRole('dialog')).findAllByRole('checkbox')
  expect(boxes.length).toBeGreaterThan(2) // the first ticks them all
  await user.click(boxes.at(-1)!)
  await press('Ambil 1 Bank Soal')
  await screen.findByText(/^Berhasil mengambil/)
  expect(requests('post', '/cbt/bank-soal/rollover')[0]!.body).toMatchObject({ bank_soal_ids: [expect.any(String)] })
  ;(await screen.findAllByRole('button', { name: 'Kelola Soal' })).at(-1)!.click()
  await press('Impor Soal')
  // The text holds a question with two options and no key, so A is filled in and the dialog says
  // so.
  await fillIn('Teks soal', '1. Satu? A. ya B. tidak')
  await press('Baca Teks')
  // The text tells no key, and reading it again does not undo what was chosen.
  await screen.findByText('Kunci belum dipilih, diisi A')
  await user.click(screen.getByTitle('Jadikan B sebagai Kunci Jawaban'))
  expect(screen.queryByText('Kunci belum dipilih, diisi A')).toBeNull()
  // Reading the text again would replace what was chosen, so the dialog asks first. "Batal" keeps
  // B.
  await press('Baca Teks')
  await answer('Batal')
  // The last reading of questions tells which bank is open, as its id is not known beforehand.
  const { path } = requests('get').findLast((one) => one.path.endsWith('/soal'))!
  const readings = requests('get', path).length
  // The answer is lost, but the questions are in the bank.
  answerOnce('post', `${path}/bulk-import`, { isLost: true })
  await press('Impor 1 Soal')
  // After the lost answer the questions are read again. The second press has to wait for that, or
  // it could not know that they have arrived.
  await waitFor(() => expect(requests('get', path).length).toBeGreaterThan(readings))
  await press('Impor 1 Soal')
  await screen.findByText('Berhasil memasukkan 1 soal ke Editor Soal!')
  const sent = requests('post', `${path}/bulk-import`).map(({ body }) => body)
  // Two presses, one import: the second finds the question in the bank and sends nothing. The
  // length of the list is part of the match.
  expect(sent).toMatchObject([{ items: [{ kunci_jawaban: 'B' }] }])
})

test("a teacher gives last year's test again, for the minutes that it takes", async () => {
  const records = openNewSchool().store.of('cakrawala')
  // No exam event is running, so the teacher makes a test of their own.
  records.put('cbt/event', { ...records.get('cbt/event', 'event-aktif')!, is_active: false })
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  visit('/cbt/jadwal')
  await press('Buat Jadwal')
  await choose('Bank Soal', /^PSAT - Matematika Tingkat X .* 2025\/2026$/)
  // The name comes from `sessionValues`, which puts "Ulangan" before the title of the bank.
  expect(screen.getByLabelText<HTMLInputElement>('Nama Sesi').value).toBe('Ulangan PSAT - Matematika Tingkat X')
  // 90 is the bank's own length; the default without one would be 60.
  expect(screen.getByLabelText<HTMLInputElement>(/^Durasi/).value).toBe('90')
  // Closing a form that has been filled in asks first, and the dialog goes once that is answered.
  await user.keyboard('{Escape}')
  await answer('Buang isian')
  await gone('Buat Jadwal Ujian')
})

test('a supervisor who is called to two rooms enters the one that was pressed', async () => {
  const records = openNewSchool().store.of('cakrawala')
  const other = records.get('cbt/jadwal', 'sesi-2-xi-akl-2')!
  // Makes the supervisor responsible for a second session, so that the dashboard shows two cards.
  const setting_keamanan = { ...other.setting_keamanan, pengawas_1_id: 'guru-pembimbing' }
  records.put('cbt/jadwal', { ...other, setting_keamanan })
  await useAuthStore.getState().loginAction('pembimbing@sekolah.test', 'rahasia')
  visit('/dashboard')
  // The second card on purpose: a link that led to the first session would go unnoticed on the
  // first card.
  const second = (await screen.findAllByText('Lihat Daftar Sesi & Denah'))[1]!
  const room = second.closest('article')!.textContent
  await user.click(second)
  // The address says which session was opened, and its name has to stand on the card that was
  // pressed.
  const { nama_sesi } = await cbtApi.getJadwalById(new URLSearchParams(location.search).get('sesi')!)
  expect(room).toContain(nama_sesi)
})

test('a question whose key was removed with its option is not saved', async () => {
  await openApp('/cbt/bank-soal', 'guru@sekolah.test')
  ;(await screen.findAllByText('Kelola Soal'))[0]!.click()
  ;(await screen.findByLabelText('Edit Soal Nomor 1')).click()
  // Makes B the key and then removes B, which leaves the question with a key that none of its
  // options has.
  fireEvent.click(await screen.findByLabelText('Jadikan Opsi B sebagai Kunci Jawaban'))
  fireEvent.click(screen.getByLabelText('Hapus opsi B'))
  await press('Simpan Soal')
  await screen.findByText('Kunci jawaban harus salah satu opsi yang tersedia')
  // The message alone is not enough: no request to save may have gone out.
  expect(requests('put')).toEqual([])
})

test('what is being typed in a question stays, though a colleague deletes it', async () => {
  await openApp('/cbt/bank-soal', 'guru@sekolah.test')
  await hearColleagues()
  ;(await screen.findAllByText('Kelola Soal'))[0]!.click()
  ;(await screen.findByLabelText('Edit Soal Nomor 2')).click()
  const typed = await screen.findByLabelText<HTMLTextAreaElement>('Pertanyaan')
  fireEvent.change(typed, { target: { value: 'Berapakah 2 + 3?' } })
  // Index 1 is question number 2, the very one that is open in the editor.
  await cbtApi.deleteSoal((await cbtApi.getSoalList('bank-mtk-x'))[1]!.id)
  // Waits until the page has heard of the deletion. Checking sooner would pass without proving
  // anything.
  await screen.findByText(/• 19 soal •/)
  // The very same element, not just an equal one: a field that was built anew would have lost the
  // cursor and the text.
  expect(screen.getByLabelText('Pertanyaan')).toBe(typed)
})
