/*
 * Plays the end of a school year and the comings and goings around it through the program's own
 * requests, on a fresh trial school for each test. Most tests lay out a next year, let a council,
 * the office or a transition act, and then compare answers with the stored records. Dates decide
 * much of the outcome, so the clock is set before each test and moved on where a later day
 * matters. Several tests write records directly to reach a state quickly, which skips whatever a
 * request would have done besides.
 */
import { beforeEach, expect, test, vi } from 'vitest'

import { activeSemester } from '../academic/periods.ts'
import { studentsIn } from '../academic/seating.ts'
import { today } from '../engine/clock.ts'
import { openTrial } from '../engine/trial.ts'

// The day falls in the closing semester, which the transition requires. Tests that need another
// date set the clock again before they open their trial.
beforeEach(() => void vi.setSystemTime(new Date('2027-06-14T05:00:00Z')))

// Here the transition runs before the council's synchronisation, so it must leave alone whom the
// council has kept back.
test('whom the council holds back is not promoted, whichever runs first', async () => {
  const { ask, records } = openTrial()
  const post = (path: string, body = {}) => ask('kurikulum', 'POST', `academic/${path}`, body)
  // The year lies far ahead so that it comes after the trial's own year, whatever that is.
  records.put('academic/tahun-pelajaran', { id: 'next', tahun: '2099/2100', is_active: false })
  records.put('academic/semester', { id: 'odd', nama_semester: 'Ganjil', tahun_pelajaran_id: 'next', is_active: false })
  const sync = () => post('pleno/sessions/pleno/sync-to-transition', { target_tahun_pelajaran_id: 'next' })
  // On a semester's first days nobody fails yet.
  const [failing, other] = ['x-akl-1', 'x-akl-2'].map((kelas_id) => {
    // The last candidate of each class is put back under the same id with a red zone, which
    // replaces the old record.
    const one = { ...records.find('pleno/candidates', { kelas_id }).at(-1)!, triage_zone: 'RED' }
    records.put('pleno/candidates', one)
    return one
  })
  await post('pleno/sessions/pleno/students/siswa-0001/decide', { keputusan_akhir: 'TINGGAL_KELAS' })
  // The batch passes over the red candidate, who is thereby judged but left without a decision.
  await post('pleno/sessions/pleno/rombels/x-akl-1/batch-approve-green')
  // Before the council is finalised its decisions cannot be synchronised.
  expect((await sync()).status).toBe(409)
  await post('pleno/sessions/pleno/finalize')
  // A council of the semester before, and one in whose class nobody is left, have no say.
  records.put('academic/pleno/sessions', {
    ...records.get('academic/pleno/sessions', 'pleno')!,
    id: 'earlier',
    semester_id: 'earlier',
  })
  // A real decision is copied and turned into a promotion, to serve as the misleading word of the
  // other council.
  const decision = {
    ...records.get('pleno/candidates', 'pleno:siswa-0001')!.decision!,
    keputusan_akhir: 'NAIK',
  } as const
  // The key joins session and student, as verdictOf looks it up. If the semester were ignored,
  // this NAIK would be the last word and the failing student would move up.
  records.put('pleno/candidates', { ...failing!, id: `earlier:${failing!.siswa_id}`, session_id: 'earlier', decision })
  // This class has no record, so the planner must fall back to "-" for its name instead of
  // failing.
  records.put('pleno/candidates', { ...other!, kelas_id: 'dissolved' })

  const mappingKelas = [{ kelasLamaId: 'x-akl-1', kelasBaruId: 'xi-akl-1' }]
  const moved = await post('transition/execute', {
    tahunPelajaranLamaId: activeSemester(records)!.tahun_pelajaran_id,
    tahunPelajaranBaruId: 'next',
    mappingKelas,
  })
  // The one who waits is siswa-0001, whom the council has kept down.
  expect(moved.data.menungguPleno).toBe(1)
  // Nobody is left to promote, since the transition has already moved them; only the one kept down
  // remains for the synchronisation.
  expect((await sync()).data).toEqual({ promoted_count: 0, conditional_count: 0, retained_count: 1 })
  // Activation brings the new seats into force, so whoever is still in the old class afterwards
  // has really stayed.
  await ask('admin', 'PUT', 'academic/semester/odd/activate')
  // The overlooked include some who do move. Only those marked ditahan are expected to remain.
  const held = moved.data.belumDiputuskan.filter(({ ditahan }: { ditahan: boolean }) => ditahan)
  expect(held).toContainEqual(expect.objectContaining({ id: failing!.siswa_id }))
  const stayed = ['siswa-0001', ...held.map(({ id }: { id: string }) => id)]
  // The comparison is exact and ordered, so one student too many in the old class would fail it.
  expect(records.find('academic/siswa', { kelas_id: 'x-akl-1', status: 'AKTIF' }).map(({ id }) => id)).toEqual(stayed)
})

// What counts is the semester in which the council sits, not the one named when it was called.
test('a council decides about promotion where it meets in the second semester, whichever it was called for', async () => {
  const { ask, records } = openTrial()
  const { id: even, tahun_pelajaran_id } = activeSemester(records)!
  // The trial's year has a second, inactive semester, which is the odd one.
  const odd = records.find('academic/semester', { tahun_pelajaran_id, is_active: false })[0]!.id
  records.put('academic/tahun-pelajaran', { id: 'next', tahun: '2027/2028', is_active: false })
  records.put('academic/semester', { id: 'odd', nama_semester: 'Ganjil', tahun_pelajaran_id: 'next', is_active: false })
  const post = (path: string, body = {}) => ask('kurikulum', 'POST', `academic/${path}`, body)
  /** Calls a council for one semester and holds it in the other. */
  async function meet(semester_id: string, siswa_id: string) {
    // The semester that was not named is made active, so the council sits in the other one.
    await ask('admin', 'PUT', `academic/semester/${semester_id === odd ? even : odd}/activate`)
    const { id } = (await post('pleno/sessions', { title: 'Sidang', tahun_pelajaran_id, semester_id })).data
    await post(`pleno/sessions/${id}/students/${siswa_id}/decide`, { keputusan_akhir: 'TINGGAL_KELAS' })
    await post(`pleno/sessions/${id}/finalize`)
    // The synchronisation is returned as a function, so that it can be tried later, while another
    // semester is active.
    return () => post(`pleno/sessions/${id}/sync-to-transition`, { target_tahun_pelajaran_id: 'next' })
  }
  // This council is called for the even semester but sits in the odd one.
  const december = await meet(even, 'siswa-0002')
  expect((await december()).status).toBe(409)
  // Calling this one for the odd semester makes the even one active again, which the preview below
  // needs.
  const june = await meet(odd, 'siswa-0001')
  const { data } = await post('transition/preview', {
    tahunPelajaranLamaId: tahun_pelajaran_id,
    tahunPelajaranBaruId: 'next',
    mappingKelas: [{ kelasLamaId: 'x-akl-1', kelasBaruId: 'xi-akl-1' }],
  })
  // The planner looks up councils by the closing semester, so a count of 1 shows that the June
  // council is found there and the December one is not.
  expect(data.menungguPleno).toBe(1)
  // The even semester is active by now, and still the December council is refused: its own sitting
  // decides, not the present day.
  expect((await december()).status).toBe(409)
  expect((await june()).data.retained_count).toBe(1)
})

// The class can change between the council's decision and its synchronisation, and the later state
// must hold.
test('the synchronisation starts from the present class, and graduates stay in the master book under theirs', async () => {
  const { ask, records } = openTrial()
  const post = (step: string, body = {}) => ask('kurikulum', 'POST', `academic/pleno/sessions/pleno/${step}`, body)
  records.put('academic/tahun-pelajaran', { id: 'next', tahun: '2099/2100', is_active: false })
  records.put('academic/semester', { id: 'odd', nama_semester: 'Ganjil', tahun_pelajaran_id: 'next', is_active: false })
  const senior = records.find('academic/siswa', { kelas_id: 'xii-akl-1', status: 'AKTIF' })[0]!
  // A promotion from the last grade means graduation.
  await post(`students/${senior.id}/decide`, { keputusan_akhir: 'NAIK' })
  await post('students/siswa-0001/decide', { keputusan_akhir: 'TINGGAL_KELAS' })
  // The student changes class after the decision and before the council is finalised.
  records.put('academic/siswa', { ...records.get('academic/siswa', 'siswa-0001')!, kelas_id: 'x-akl-2' })
  await post('finalize')
  await post('sync-to-transition', { target_tahun_pelajaran_id: 'next' })

  // Staying down must not throw him back into x-akl-1, where he was when the council judged him.
  expect(records.get('academic/siswa', 'siswa-0001')!.kelas_id).toBe('x-akl-2')
  // A graduate's own record is handed on without a class, as in moveOn, yet the filter by class
  // must still find him and show its name.
  const alumni = await ask('tu', 'GET', 'academic/buku-induk?status=LULUS&kelas_id=xii-akl-1')
  expect(alumni.data).toContainEqual(expect.objectContaining({ id: senior.id, Kelas: { nama_kelas: 'XII AKL 1' } }))
})

// Candidates are listed before the council meets, so some may have left by the time it is
// finalised.
test('who leaves before the council meets is neither promoted by acclamation nor counted in its record', async () => {
  const { ask, records } = openTrial()
  const post = (step: string, body = {}) => ask('kurikulum', 'POST', `academic/pleno/sessions/pleno/${step}`, body)
  const before = records.find('pleno/candidates', { session_id: 'pleno' }).length
  // The fourth student is decided upon first, which sets him apart from the first, who gets the
  // same status below.
  await post('students/siswa-0004/decide', { keputusan_akhir: 'MUTASI' })
  // The position in the list gives the student: place 0 is siswa-0001 with PINDAH, place 2 is
  // siswa-0003 with TIDAK_AKTIF.
  for (const [place, status] of ['PINDAH', 'MENINGGAL', 'TIDAK_AKTIF', 'PINDAH'].entries())
    await ask('tu', 'PUT', `academic/siswa/siswa-000${place + 1}`, { status })
  await post('rombels/x-akl-1/batch-approve-green')
  await post('finalize')
  const heard = records.find('pleno/candidates', { session_id: 'pleno' })
  // Two candidates are gone from the record, the first and the second. The third is merely
  // inactive and remains.
  const isHeard = (id: string) => heard.some(({ siswa_id }) => siswa_id === id)
  // The fourth left because the council decided so.
  expect([before - heard.length, isHeard('siswa-0003'), isHeard('siswa-0004')]).toEqual([2, true, true])
})

// The zone set when candidates were listed may be out of date when the meeting starts.
test('a council that begins to meet judges by what has been recorded until then', async () => {
  const { ask, records } = openTrial()
  const post = (step: string) => ask('kurikulum', 'POST', `academic/pleno/sessions/pleno/${step}`)
  // A green candidate is taken, since the batch approval would otherwise promote exactly such a
  // one.
  const siswa_id = records.find('pleno/candidates', { kelas_id: 'x-akl-1', triage_zone: 'GREEN' })[0]!.siswa_id
  const violation = { id: 'late', siswa_id, tanggal: today(), jenis_pelanggaran: 'Perkelahian', poin: 100 }
  // The violation is added after the zones were set and before the start.
  records.put('kesiswaan/pelanggaran', violation)
  await post('start')
  await post('rombels/x-akl-1/batch-approve-green')
  const judged = records.get('pleno/candidates', `pleno:${siswa_id}`)
  // The start has turned the zone red, so the batch left the student without a decision.
  expect([judged?.triage_zone, judged?.decision]).toEqual(['RED', undefined])
})

// The council of the trial is not finalised here, so the report card decides.
test('where no council has spoken, whom the report card keeps back is neither promoted nor let go', async () => {
  const { ask, records } = openTrial()
  records.put('academic/tahun-pelajaran', { id: 'next', tahun: '2099/2100', is_active: false })
  records.put('academic/semester', { id: 'odd', nama_semester: 'Ganjil', tahun_pelajaran_id: 'next', is_active: false })
  const { id: semester_id, tahun_pelajaran_id } = activeSemester(records)!
  // One student comes from a class that moves up and one from a class that graduates, as both ways
  // must respect the card.
  const held = ['x-dkv-1', 'xii-kul-1'].map(
    (kelas_id) => records.find('academic/siswa', { kelas_id, status: 'AKTIF' })[0]!,
  )
  for (const [n, { id: siswa_id }] of held.entries()) {
    // The two wordings reach the planner's pattern by different words, TIDAK and MENETAP.
    const keputusan_transisi = ['TIDAK NAIK', 'MENETAP'][n]
    const note = { siswa_id, tahun_pelajaran_id, semester_id, keputusan_transisi }
    expect((await ask('kurikulum', 'PUT', 'rapor/ringkasan', note)).status).toBe(200)
  }
  // The second active student is taken, because the first is already the one held by the card.
  const ill = records.find('academic/siswa', { kelas_id: 'x-dkv-1', status: 'AKTIF' })[1]!
  await ask('tu', 'PUT', `academic/siswa/${ill.id}`, { status: 'TIDAK_AKTIF' })
  const { data } = await ask('kurikulum', 'POST', 'academic/transition/execute', {
    tahunPelajaranLamaId: tahun_pelajaran_id,
    tahunPelajaranBaruId: 'next',
    mappingKelas: [
      { kelasLamaId: 'x-dkv-1', kelasBaruId: 'xi-dkv-1' },
      { kelasLamaId: 'xii-kul-1', isLulus: true },
    ],
  })
  // The order follows the mapping, in which x-dkv-1 comes first, as it does in held.
  expect(data.tinggalMenurutRapor.map(({ id }: { id: string }) => id)).toEqual(held.map(({ id }) => id))
  // The array must match in length too, so nobody else may be reported as inactive.
  expect(data.tidakAktif).toMatchObject([{ id: ill.id, nama_kelas: 'X DKV 1' }])
  await ask('admin', 'PUT', 'academic/semester/odd/activate')
  // After the new semester has begun, both still sit in their old class, and the one from the last
  // grade has not become a graduate.
  expect(held.map(({ id }) => records.get('academic/siswa', id))).toMatchObject(
    held.map(({ kelas_id }) => ({ kelas_id, status: 'AKTIF' })),
  )
})

// The two rules belong together: a seat in the coming semester must not point to a class that is
// closed.
test('nobody is promoted into a closed class, and none is closed that awaits students', async () => {
  const { ask, records } = openTrial()
  records.put('academic/tahun-pelajaran', { id: 'next', tahun: '2099/2100', is_active: false })
  records.put('academic/semester', { id: 'odd', nama_semester: 'Ganjil', tahun_pelajaran_id: 'next', is_active: false })
  // Only the target class varies, so the differing answers come from that class.
  const promote = async (kelasBaruId: string) =>
    (
      await ask('kurikulum', 'POST', 'academic/transition/execute', {
        tahunPelajaranLamaId: activeSemester(records)!.tahun_pelajaran_id,
        tahunPelajaranBaruId: 'next',
        mappingKelas: [{ kelasLamaId: 'x-akl-1', kelasBaruId }],
      })
    ).status
  const close = async () => (await ask('admin', 'PUT', 'academic/kelas/x-dkv-2', { is_active: false })).status
  // The calls run one after another, and their order matters. The first target is closed, the
  // second takes the students, and closing it is then refused although their own records still
  // name x-akl-1.
  expect([await promote('xii-mplb-2'), await promote('x-dkv-2'), await close()]).toEqual([409, 200, 409])
})

// A preview already reserves its number, before any letter is issued.
test('a held letter number goes to no other letter', async () => {
  const { ask, records } = openTrial()
  // The step chooses between preview and issue, which take the same body; a preview leaves the
  // number undefined.
  const post = (step: string, siswa_id: string, nomor_surat?: string) =>
    ask('tu', 'POST', `correspondence/mutasi/${step}-keluar`, {
      siswa_id,
      nomor_surat,
      sekolah_tujuan: 'SMK 9',
      tanggal_keluar: '2026-12-01',
    })
  const { nomor_surat } = (await post('preview', 'siswa-0001')).data
  expect((await post('preview', 'siswa-0002')).data.nomor_surat).not.toBe(nomor_surat)
  // The second student tries to use the number that is held for the first.
  expect((await post('issue', 'siswa-0002', nomor_surat)).status).toBe(409)
  // The refusal must come without side effects: the student has not been transferred.
  expect(records.get('academic/siswa', 'siswa-0002')!.status).toBe('AKTIF')
  await post('issue', 'siswa-0001', nomor_surat)
  expect(records.get('academic/siswa', 'siswa-0001')).toMatchObject({ status: 'MUTASI', tanggal_keluar: '2026-12-01' })
  // A preview after the issue returns the number of the existing letter instead of taking a fresh
  // one.
  expect((await post('preview', 'siswa-0001')).data.nomor_surat).toBe(nomor_surat)
  await post('issue', 'siswa-0001', nomor_surat)
  // Issuing twice leaves a single letter under that number.
  expect(records.find('correspondence/surat-keluar', { nomor_surat })).toHaveLength(1)
})

// Leaving, returning and leaving again must add to the register without overwriting what stands
// there.
test('who comes back and leaves a second time keeps the first transfer in the register, and former days', async () => {
  vi.setSystemTime(new Date('2026-10-12T05:00:00Z')) // newcomers of the holidays wait
  const { ask, records } = openTrial()
  // The first school and the first day of entry are kept here for the comparison at the end.
  const { id: siswa_id, nama_siswa, sekolah_asal, tanggal_masuk } = records.get('academic/siswa', 'siswa-0001')!
  // The number comes from the preview and goes into the issue, as the office would do it.
  const transfer = async (way: string, more: object) => {
    const about = { siswa_id, nama_siswa, ...more }
    const { nomor_surat } = (await ask('tu', 'POST', `correspondence/mutasi/preview-${way}`, about)).data
    await ask('tu', 'POST', `correspondence/mutasi/issue-${way}`, { ...about, nomor_surat })
  }
  await transfer('keluar', { sekolah_tujuan: 'SMK 1', tanggal_keluar: today() })
  // He returns into another class than the one he left, which lets the register entries be told
  // apart.
  await transfer('masuk', { sekolah_asal: 'SMK 1', kelas_tujuan: 'X AKL 2', tanggal_masuk: today() })
  // The status is set first and without a letter; the letter that follows belongs to the same
  // departure.
  await ask('tu', 'POST', 'academic/siswa/bulk-status', { ids: [siswa_id], status: 'MUTASI', tanggal: today() })
  await transfer('keluar', { sekolah_tujuan: 'SMK 2', tanggal_keluar: today() })
  const register = records.find('correspondence/mutasi', { siswa_id })
  // Three entries are expected, not four, so the bulk change and its letter share one. The middle
  // entry is the return and has no school of destination.
  expect(register.map(({ sekolah_tujuan, kelas }) => [sekolah_tujuan, kelas])).toEqual([
    ['SMK 1', 'X AKL 1'],
    [undefined, 'X AKL 2'],
    ['SMK 2', 'X AKL 2'],
  ])
  expect(new Set(register.map(({ nomor_surat }) => nomor_surat)).size).toBe(3)
  // The former class is listed with the day on which he left it.
  const kelas_sebelumnya = [{ kelas_id: 'x-akl-1', sampai: today() }]
  // The school of origin and the day of entry are still those of the first admission, although the
  // return named SMK 1.
  expect(records.get('academic/siswa', siswa_id)).toMatchObject({ sekolah_asal, tanggal_masuk, kelas_sebelumnya })
})

test('who is entered in June for the next year is not promoted before its first day', async () => {
  const { ask, records, upload } = openTrial()
  // The day of entry lies a month after the clock's date, so the student is enrolled ahead of
  // time.
  await upload('tu', 'academic/siswa/import', [
    ['Nama Lengkap', 'NISN', 'Kelas', 'Tanggal Masuk'],
    ['Ani Baru', '0123456701', 'X AKL 1', '2027-07-14'],
  ])
  const ani = () => records.find('academic/siswa', { nisn: '0123456701' })[0]
  // This waiting status keeps her out of the planner, which looks for AKTIF.
  expect(ani()).toMatchObject({ status: 'AKTIF_PPDB', kelas_id: 'x-akl-1' })
  records.put('academic/tahun-pelajaran', { id: 'next', tahun: '2027/2028', is_active: false })
  const odd = { nama_semester: 'Ganjil', tahun_pelajaran_id: 'next', tanggal_selesai: '2027-12-19', is_active: false }
  records.put('academic/semester', { id: 'odd', ...odd })
  // The class she is waiting for is itself promoted here, which is the case that could carry her
  // along.
  await ask('kurikulum', 'POST', 'academic/transition/execute', {
    tahunPelajaranLamaId: activeSemester(records)!.tahun_pelajaran_id,
    tahunPelajaranBaruId: 'next',
    mappingKelas: [{ kelasLamaId: 'x-akl-1', kelasBaruId: 'xi-akl-1' }],
  })
  // The clock moves to her first day before the semester is activated.
  vi.setSystemTime(new Date('2027-07-14T05:00:00Z'))
  await ask('admin', 'PUT', 'academic/semester/odd/activate')
  // She starts in x-akl-1; a promotion would have put her in xi-akl-1.
  expect(ani()).toMatchObject({ status: 'AKTIF', kelas_id: 'x-akl-1' })
})

// Four ways of entering a student are tried: two rows of an import, a transfer letter and a
// synchronisation.
test('whom the office enters in the holidays begins with the next year, also without a first day', async () => {
  vi.setSystemTime(new Date('2027-07-05T05:00:00Z'))
  const { ask, records, upload } = openTrial()
  // The calendar has passed the school year, but its last semester is still the active one.
  const { id: ended } = activeSemester(records)!
  // Ani has a day of entry that is already past and Bima has none; both must wait all the same.
  await upload('tu', 'academic/siswa/import', [
    ['Nama Lengkap', 'NISN', 'Kelas', 'Tanggal Masuk'],
    ['Ani', '0123456701', 'X AKL 1', '2027-06-28'],
    ['Bima', '0123456702', 'X AKL 1', ''],
  ])
  const arrival = { nama_siswa: 'Citra', sekolah_asal: 'SMK 1', kelas_tujuan: 'XI AKL 1', tanggal_masuk: '2027-07-05' }
  const letter = await ask('tu', 'POST', 'correspondence/mutasi/issue-masuk', { ...arrival, nomor_surat: '421.5/1' })
  expect(letter.message).toMatch(/Citra masuk daftar kelas saat semester berikutnya/)
  // The source record gets a name of its own, so that the student can be found by it later.
  const dodi = { ...records.get('dapodik/source', 'dapodik-1501')!, nama: 'Dodi' }
  records.put('dapodik/source', dodi)
  // The request names the semester that has ended, and even so the student must not be seated in
  // it.
  await ask('tu', 'POST', 'dapodik/sync-students', {
    action: 'IMPORT_SELECTED',
    semester_id: ended,
    students: [{ nama: 'Dodi', nisn: dodi.nisn, kelas_id: 'x-akl-1' }],
  })
  const { rows } = (await ask('tu', 'GET', 'dapodik/compare-students')).data
  expect(rows.find(({ nisn }: { nisn: string }) => nisn === dodi.nisn)).toMatchObject({ status: 'MISMATCH' })
  const names = ['Ani', 'Bima', 'Citra', 'Dodi']
  // The records are read afresh at each call, in the order of the names, so that later checks see
  // the new state.
  const newcomers = () => names.map((nama_siswa) => records.find('academic/siswa', { nama_siswa })[0]!)
  expect(newcomers().map(({ status }) => status)).toEqual(names.map(() => 'AKTIF_PPDB'))
  // Cards are made before the first day, with numbers of the next year.
  await ask('tu', 'POST', 'academic/siswa/generate-nis', { kelas_ids: ['x-akl-1', 'xi-akl-1'] })
  // The numbers begin with 2728, for 2027/2028. Citra has the fourth because the three of x-akl-1
  // are numbered before her class.
  expect(newcomers().map(({ nis }) => nis)).toEqual(['272800001', '272800002', '272800004', '272800003'])
  const { data: next } = await ask('admin', 'POST', 'academic/tahun-pelajaran', { tahun: '2027/2028' })
  // The semester is created as active, so its creation is also the start that lets the newcomers
  // in.
  await ask('admin', 'POST', 'academic/semester', {
    nama_semester: 'Ganjil',
    tahun_pelajaran_id: next.id,
    is_active: true,
  })
  // Citra begins in grade XI as her letter said, and the others in x-akl-1.
  expect(newcomers().map(({ status, kelas_id }) => `${status} ${kelas_id}`)).toEqual([
    'AKTIF x-akl-1',
    'AKTIF x-akl-1',
    'AKTIF xi-akl-1',
    'AKTIF x-akl-1',
  ])
  // No registration may remain in the ended semester, where they attended no lesson.
  for (const { id: siswa_id } of newcomers())
    expect(records.find('academic/siswa-akademik', { siswa_id, semester_id: ended })).toEqual([])
})

test('who is received between the semesters was in no class of the one that is over', async () => {
  // The date lies between the two semesters of one school year, while the odd one is still active.
  vi.setSystemTime(new Date('2026-12-28T05:00:00Z'))
  const { ask, records } = openTrial()
  const { id: ended, tahun_pelajaran_id } = activeSemester(records)!
  const arrival = { nama_siswa: 'Citra', sekolah_asal: 'SMK 1', kelas_tujuan: 'XI AKL 1', tanggal_masuk: '2026-12-28' }
  await ask('tu', 'POST', 'correspondence/mutasi/issue-masuk', { ...arrival, nomor_surat: '421.5/1' })
  // The mark list of the class is that of the semester just over, so she must be missing from it.
  const { students } = (await ask('kurikulum', 'GET', 'rapor/leger?kelas_id=xi-akl-1')).data
  expect(students.map((one: { nama_siswa: string }) => one.nama_siswa)).not.toContain('Citra')
  const next = { nama_semester: 'Genap', tahun_pelajaran_id, is_active: true }
  await ask('admin', 'POST', 'academic/semester', next)
  // The parameter type is taken from studentsIn itself and so follows any change there.
  const isIn = (semester: Parameters<typeof studentsIn>[2]) =>
    studentsIn(records, 'xi-akl-1', semester).some(({ nama_siswa }) => nama_siswa === 'Citra')
  // The same class is asked for both semesters: without her in the first, with her in the second.
  expect([records.get('academic/semester', ended)!, activeSemester(records)!].map(isIn)).toEqual([false, true])
})

// A row that clashes with an existing student fails alone and does not stop the rest of the
// import.
test('an import of candidates takes no NISN that a student has', async () => {
  const { upload, records } = openTrial()
  const rows = [
    ['Nama Lengkap', 'NISN', 'JK'],
    ['Eka', '0123456789', 'Perempuan'],
    ['Dwi', records.get('academic/siswa', 'siswa-0001')!.nisn, 'L'],
  ]
  // Eka is created, and Dwi fails because his NISN belongs to siswa-0001.
  expect((await upload('tu', 'academic/ppdb/import', rows)).data).toMatchObject({ created: 1, failed: 1 })
  // The written-out "Perempuan" is stored as P, and exactly one record carries the number.
  expect(records.find('academic/siswa', { nisn: '0123456789' })).toMatchObject([{ jenis_kelamin: 'P' }])
})

// Both students leave, but a graduate keeps the account for later questions, while a dropout loses
// it.
test('a graduate signs in and answers the tracer study, without the class and its post; who drops out is shut out', async () => {
  const { ask, login } = openTrial()
  // Signing in tells which student belongs to the account, so this must happen before the status
  // changes.
  const leave = async (who: string, status: string) => {
    const ids = [(await login(who)).data.user.siswa_id]
    await ask('tu', 'POST', 'academic/siswa/bulk-status', { ids, status, tanggal: '2026-06-20' })
  }
  await leave('petugas', 'LULUS')
  await leave('siswa', 'DO')
  expect((await login('siswa')).success).toBe(false)
  const answer = { tahun_lulus: 2026, status_alumni: 'MENCARI_KERJA' }
  expect((await ask('petugas', 'POST', 'hubin/tracer', answer)).status).toBe(200)
  // The post held in the class ends with graduation, though the session itself still answers.
  expect((await ask('petugas', 'GET', 'auth/me')).data.position_codes).toEqual([])
  // Without the post, the attendance sessions are refused.
  expect((await ask('petugas', 'GET', 'attendance/sesi-absensi')).status).toBe(403)
})

// The right to keep attendance belongs to the class, not to the student who once had it.
test('a promoted officer no longer keeps the attendance of the class left behind', async () => {
  const { login, records } = openTrial()
  const { siswa_id, kelas_ids } = (await login('petugas')).data.user
  expect(kelas_ids).toEqual(['xi-pplg-1'])
  // The class is written directly, without moveOn or followStanding, so the sign-in below must
  // notice the change by itself.
  records.put('academic/siswa', { ...records.get('academic/siswa', siswa_id)!, kelas_id: 'xii-pplg-1' })
  // The list is absent altogether rather than empty.
  expect((await login('petugas')).data.user.kelas_ids).toBeUndefined()
})

// The class of entry is shown beside the present one: XII AKL 1 now, X AKL 1 at the start.
test('the report names the class into which a student was first admitted', async () => {
  const { ask, records } = openTrial()
  const { id } = records.find('academic/siswa', { kelas_id: 'xii-akl-1', status: 'AKTIF' })[0]!
  const { data } = await ask('kurikulum', 'GET', `rapor/detail?siswa_id=${id}`)
  expect(data.siswa).toMatchObject({ kelas: 'XII AKL 1', kelas_awal: 'X AKL 1' })
})

test('whom the council lets go to another school keeps the year, also if he leaves some days later', async () => {
  const { ask, records } = openTrial()
  const post = (step: string, body = {}) => ask('kurikulum', 'POST', `academic/pleno/sessions/pleno/${step}`, body)
  records.put('academic/tahun-pelajaran', { id: 'next', tahun: '2099/2100', is_active: false })
  records.put('academic/semester', { id: 'odd', nama_semester: 'Ganjil', tahun_pelajaran_id: 'next', is_active: false })
  // Each row holds the student, the decision, the day of leaving and the status expected of his
  // seat. The first leaves on the day of the council, the others three days later.
  const leaving = [
    ['siswa-0001', 'MUTASI', '2027-06-14', 'AKTIF'],
    ['siswa-0002', 'MUTASI', '2027-06-17', 'AKTIF'],
    ['siswa-0003', 'KELUAR', '2027-06-17', 'KELUAR'],
  ] as const
  for (const [id, keputusan_akhir, mutasi_tanggal] of leaving)
    await post(`students/${id}/decide`, { keputusan_akhir, mutasi_tanggal })
  await post('finalize')
  await post('sync-to-transition', { target_tahun_pelajaran_id: 'next' })
  // The clock reaches the later day of leaving only after the synchronisation has run.
  vi.setSystemTime(new Date('2027-06-17T05:00:00Z'))
  // Moving the clock runs no code of the program, so a request is made on the new day before the
  // records are read.
  await ask('tu', 'GET', 'academic/siswa/siswa-0002')
  const { id: semester_id } = activeSemester(records)!
  // The day of leaving is skipped, as only the student's status and his seat are compared.
  for (const [siswa_id, standing, , status] of leaving) {
    expect(records.get('academic/siswa', siswa_id)!.status).toBe(standing)
    const [seat] = records.find('academic/siswa-akademik', { siswa_id, semester_id })
    // A transfer leaves the seat of the year AKTIF, whereas KELUAR marks it too. In both cases the
    // seat keeps its class.
    expect(seat).toMatchObject({ status, kelas_id: 'x-akl-1' })
  }
})
