// The weeks between the last grade and the first lesson of the next year, lived by the whole school.
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'

import { openTrial } from '../school/engine/trial.ts'
import { autoMap, type MappedClass } from '../src/students/promotion/rules.ts'

/**
 * Records and answers differ from path to path, so their fields are read unchecked; a misspelt
 * field shows up only as undefined in a comparison.
 */
type Row = Record<string, any> // eslint-disable-line @typescript-eslint/no-explicit-any

const [last, next] = ['tp-2026-genap', 'ganjil-2027']

// Only `Date` is faked: real timers keep running, so awaited work still finishes. It is 10:00 in
// Jakarta at this moment, so the date is the same there as in UTC. Setting it before each test
// undoes the days to which an earlier one moved the clock.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-06-16T03:00:00Z') }))

/** A school in June whose next year is prepared, and what its people do in these weeks. */
async function openSchool() {
  // Each test gets a folder, and so a school, of its own; what one test promotes cannot reach the
  // next.
  const folder = mkdtempSync(join(tmpdir(), 'tahun-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const open = () => openTrial({ file: join(folder, 'school.db') })
  let trial = open()
  // `comeBackOn` replaces `trial`, but the tests take `records` out once at the start. The proxy
  // looks up `trial.records` at each access, so `records.find` reaches the server now running and
  // not the one before the restart.
  const records = new Proxy(trial.records, { get: (_, name) => Reflect.get(trial.records, name) })
  const tokens = new Map<string, string>()
  /** Its server starts again on another day, with the file that it has kept. */
  function comeBackOn(day: string) {
    // The clock moves before the school is opened again, so that the new server starts on the new
    // day.
    vi.setSystemTime(new Date(`${day}T03:00:00Z`))
    // Ids with their active flags, such as `tp-2027 false`. They must be equal before and after
    // the restart: a new date alone switches neither year nor semester, only `begin` does.
    const periods = () =>
      (['tahun-pelajaran', 'semester'] as const).map((kind) =>
        records.find(`academic/${kind}`).map(({ id, is_active }) => `${id} ${is_active}`),
      )
    const before = periods()
    trial = open()
    // Tokens belong to the server that issued them, so everybody signs in again at the next
    // request.
    tokens.clear()
    expect(periods()).toEqual(before)
  }
  /** Everybody signs in once. */
  async function ask(who: string, method: string, path: string, body?: object) {
    if (!tokens.has(who)) tokens.set(who, (await trial.login(who)).data.token)
    // The answer is returned whole and unchecked. `get` and `post` add the check for status 200
    // and unwrap `data`; a test that needs a field beside `data` calls `ask` itself.
    return trial.send(tokens.get(who)!, method, path, body)
  }
  async function get(who: string, path: string, query: Record<string, string> = {}) {
    const answer = await ask(who, 'GET', `${path}?${new URLSearchParams(query).toString()}`)
    // The second argument names the person and the path in the failure message, as many calls go
    // through this one check.
    expect(answer, `${who} ${path}`).toMatchObject({ status: 200 })
    return answer.data
  }
  async function post(who: string, path: string, body = {}) {
    const answer = await ask(who, 'POST', path, body)
    expect(answer, `${who} ${path}`).toMatchObject({ status: 200 })
    return answer.data
  }
  // The status is not looked at here. Whether the semester really began shows in the seats that a
  // test compares afterwards.
  const begin = (id: string) => ask('admin', 'PUT', `academic/semester/${id}/activate`)
  /** On 5 January. Nobody changes class. */
  async function beginSecondHalf() {
    const before = seats()
    comeBackOn('2028-01-05')
    const half = { nama_semester: 'Genap', tahun_pelajaran_id: 'tp-2027', is_active: true }
    const { id } = await post('admin', 'academic/semester', half)
    // Exactly one semester may be active, so creating the new one must also have switched off the
    // one before.
    expect(records.find('academic/semester', { is_active: true }).map((one) => one.id)).toEqual([id])
    expect(seats()).toEqual(before)
  }
  // Bound to the session `pleno` and to the curriculum office. Meetings called later have ids of
  // their own and spell out their paths.
  const council = (path: string, body = {}) => post('kurikulum', `academic/pleno/sessions/pleno/${path}`, body)

  // The next year and its first semester are written straight into the store, both inactive: they
  // exist from the start, but nothing runs in them until `begin(next)`.
  records.put('academic/tahun-pelajaran', { id: 'tp-2027', tahun: '2027/2028', is_active: false })
  const period = { tahun_pelajaran_id: 'tp-2027', tanggal_mulai: '2027-07-14', tanggal_selesai: '2027-12-19' }
  records.put('academic/semester', { id: next, nama_semester: 'Ganjil', is_active: false, ...period })

  const classes = records
    .find('academic/kelas', { is_active: true })
    .map((one) => ({ ...one, graduates: one.tingkat === 12 }) as MappedClass)
  // The same classes serve as source and target, since the rooms remain and the pupils move:
  // `x-akl-1` leads to `xi-akl-1`.
  const targets = autoMap(classes, classes)
  // Preview and execution send the same mapping, so the first reports on just what the second will
  // be asked to do.
  function promote(step: 'preview' | 'execute', only = classes) {
    // A class without an entry in `targets` is left out of the request. A graduating class needs
    // an entry as well to pass the filter, though its `kelasBaruId` is then sent as null.
    const mappingKelas = only
      .filter(({ id }) => targets[id])
      .map(({ id, graduates }) => ({
        kelasLamaId: id,
        kelasBaruId: graduates ? null : targets[id],
        isLulus: graduates,
      }))
    const years = { tahunPelajaranLamaId: 'tp-2026', tahunPelajaranBaruId: 'tp-2027' }
    return post('kurikulum', `academic/transition/${step}`, { ...years, mappingKelas })
  }

  /** Who sits where: `siswa-0001 x-akl-1`. */
  const seats = () =>
    records
      .find('academic/siswa', { status: 'AKTIF' })
      .map(({ id, kelas_id }) => `${id} ${kelas_id}`)
      .sort()
  // Only the last word, the class, is replaced: `siswa-0001 x-akl-1` becomes `siswa-0001
  // xi-akl-1`. A class without a target stays as it is.
  const up = (seat: string) => seat.replace(/\S+$/, (kelas) => targets[kelas] ?? kelas)
  // Pairs of name and average in the order of the ledger. Comparing two of them thus finds a
  // changed mark as well as a missing pupil.
  const ledger = async (who: string, kelas_id: string, semester_id = last) =>
    (await get(who, 'rapor/leger', { kelas_id, semester_id })).students.map(({ nama_siswa, rata_rata }: Row) => [
      nama_siswa,
      rata_rata,
    ])
  return { records, ask, get, post, begin, beginSecondHalf, comeBackOn, council, promote, seats, up, ledger }
}

test('a year is closed and the next begun: nobody is lost, and the old papers stay as they were', async () => {
  const { records, ask, get, post, begin, council, promote, seats, up, ledger, ...days } = await openSchool()
  const before = seats()
  // Both ledgers are read before any mark is changed, to be held against those read later.
  const [ofHomeroom, ofSeniors] = [await ledger('walikelas', 'xi-pplg-1'), await ledger('kurikulum', 'xii-akl-2')]
  const inClass = (kelas_id: string) => records.find('academic/siswa', { kelas_id, status: 'AKTIF' })
  const [repeater, doubtful] = inClass('xi-pplg-1') as Row[] as [Row, Row]
  const leaver = inClass('xi-pplg-1')[2]!
  const [graduate, failing] = inClass('xii-akl-2') as Row[] as [Row, Row]

  // One senior fails in ten subjects, and the council overlooks him together with half a class.
  const { mapel } = await get('kurikulum', 'rapor/leger', { kelas_id: 'xii-akl-2', semester_id: last })
  for (const { mapel_id } of mapel) {
    const sheet = { kelas_id: 'xii-akl-2', mapel_id, semester_id: last }
    await post('kurikulum', 'rapor/nilai/sumatif-massal', {
      ...sheet,
      scores: [{ siswa_id: failing.id, sumatif_1: 40 }],
    })
  }
  // The triage comes after the marks of 40, so that the zones can take them into account.
  await council('rombels/calculate-triage')
  const decide = (siswa: Row, keputusan_akhir: string, alasan_keputusan: string) =>
    council(`students/${siswa.id}/decide`, { keputusan_akhir, alasan_keputusan })
  await decide(repeater, 'TINGGAL_KELAS', 'Lima mata pelajaran belum tuntas')
  await decide(doubtful, 'NAIK_BERSYARAT', 'Remedial Matematika')
  await decide(leaver, 'MUTASI', 'Pindah ke Bandung')
  // Only this class is approved in a batch. The other pupils without a decision by name are left
  // to the transition.
  await council('rombels/xii-akl-2/batch-approve-green')
  await council('finalize', { closing_notes: 'Selesai' })
  const { dokumen } = records.get('correspondence/surat-keluar', 'pleno')!
  expect(JSON.stringify(dokumen)).toContain('Lima mata pelajaran belum tuntas')

  const preview = await promote('preview')
  // Not everybody undecided is held back: `ditahan` marks those whom the execution leaves where
  // they are. The failing senior must be one of them, and is still `AKTIF` after it.
  const held: Row[] = preview.belumDiputuskan.filter(({ ditahan }: Row) => ditahan)
  expect(held).toContainEqual(expect.objectContaining({ id: failing.id, nama_kelas: 'XII AKL 2' }))
  await promote('execute')
  await council('sync-to-transition', { target_tahun_pelajaran_id: 'tp-2027' })
  expect(records.get('academic/siswa', failing.id)!.status).toBe('AKTIF')

  // For two weeks the old semester goes on, with its classes as they were.
  const remaining = before.filter((seat) => !seat.startsWith(leaver.id))
  expect(seats().filter((seat) => !seat.includes(' xii-'))).toEqual(remaining.filter((seat) => !seat.includes(' xii-')))
  // This must equal the ledger read before the council met, so the leaver still stands in it with
  // his average.
  expect(await ledger('walikelas', 'xi-pplg-1')).toEqual(ofHomeroom)
  // Only the length can be compared here, since the marks of 40 were entered after `ofSeniors` had
  // been read.
  expect((await ledger('kurikulum', 'xii-akl-2')).length).toBe(ofSeniors.length)
  const sheet = { kelas_id: 'xi-pplg-1', mapel_id: 'MTK', semester_id: last }
  // Marks can still be entered in the old semester after the promotion has been executed. From
  // here on the averages of `xi-pplg-1` may differ from `ofHomeroom`, and later checks compare the
  // length only.
  await post('kurikulum', 'rapor/nilai/sumatif-massal', {
    ...sheet,
    scores: [{ siswa_id: doubtful.id, sumatif_1: 99 }],
  })
  const card = (siswa: Row, who = 'walikelas') => get(who, 'rapor/detail', { siswa_id: siswa.id, semester_id: last })
  // The report card knows fewer outcomes than the council: `TINGGAL_KELAS` appears as `MENETAP`,
  // and `NAIK_BERSYARAT` as plain `NAIK`.
  expect(await card(repeater)).toMatchObject({ keputusan_transisi: 'MENETAP', siswa: { kelas: 'XI PPLG 1' } })
  expect(await card(doubtful)).toMatchObject({ keputusan_transisi: 'NAIK' })
  const printed = await card(graduate, 'kurikulum')
  expect(printed).toMatchObject({ keputusan_transisi: 'NAIK', siswa: { kelas: 'XII AKL 2' } })

  // Who was overlooked is heard in a second meeting, and who fails stays.
  const again = { title: 'Sidang susulan', tahun_pelajaran_id: 'tp-2026', semester_id: last }
  const { id: second } = await post('kurikulum', 'academic/pleno/sessions', again)
  const waiting = records.find('pleno/candidates', { session_id: second }).map(({ siswa_id }) => siswa_id)
  // The new meeting is given no names, yet its candidates must be just those whom the preview
  // reported as held. Sets leave the order free.
  expect(new Set(waiting)).toEqual(new Set(held.map(({ id }) => id)))
  for (const id of waiting) {
    const decision = { keputusan_akhir: id === failing.id ? 'TINGGAL_KELAS' : 'NAIK' }
    await post('kurikulum', `academic/pleno/sessions/${second}/students/${id}/decide`, decision)
  }
  await post('kurikulum', `academic/pleno/sessions/${second}/finalize`)
  await post('kurikulum', `academic/pleno/sessions/${second}/sync-to-transition`, {
    target_tahun_pelajaran_id: 'tp-2027',
  })

  // New students are placed before their first day.
  await post('tu', 'academic/ppdb/map', { siswa_ids: ['calon-1401'], kelas_id: 'x-akl-1' })
  // The newcomer has his place but does not sit among the active pupils of June; he joins them
  // when the new semester begins.
  expect(inClass('x-akl-1').map(({ id }) => id)).not.toContain('calon-1401')

  days.comeBackOn('2027-07-14')
  await begin(next)
  const stay = [repeater.id, failing.id]
  // The leaver is already out of `remaining`. Of the final grade only the failing senior is kept;
  // he and the repeater hold their seats, and the others go through `up`, from `x-akl-1` to
  // `xi-akl-1` for instance.
  const expected = remaining
    .filter((seat) => !seat.includes(' xii-') || seat.startsWith(failing.id))
    .map((seat) => (stay.some((id) => seat.startsWith(id)) ? seat : up(seat)))
  expect(seats()).toEqual([...expected, 'calon-1401 x-akl-1'].sort())
  const missing = { tahun_pelajaran_id: 'tp-2027', semester_id: next }
  // Nothing is left to create, so beginning the semester has itself registered each pupil, the
  // newcomer included.
  expect(await post('admin', 'academic/siswa-akademik/sync', missing)).toEqual({ created: 0 })

  // Another principal and other homeroom teachers: the old papers name those of then.
  const meeting = () =>
    Promise.all(['', '/rombels'].map((part) => get('admin', `academic/pleno/sessions/pleno${part}`)))
  // The session and its classes are recorded before the principal and the homeroom teacher change,
  // and must read the same afterwards.
  const record = await meeting()
  await ask('admin', 'PUT', 'tenants/cakrawala', { kepala_sekolah: 'Dra. Sri Mulyani', nip_kepala: '1' })
  await post('admin', 'kurikulum/wali-kelas/struktur/assign', {
    guru_id: 'guru-001',
    kelas_id: 'xi-pplg-1',
    tahun_pelajaran_id: 'tp-2027',
  })
  expect(await meeting()).toEqual(record)
  expect(record[0].penandatangan.nama_kepala_sekolah).toMatch(/\w/)
  expect(await ledger('admin', 'xi-pplg-1')).toHaveLength(ofHomeroom.length)
  const certificate = await get('admin', 'hubin/sertifikat/pkl-1')
  expect(certificate.referensi_sertifikat.penandatangan_nama).toBe(record[0].penandatangan.nama_kepala_sekolah)
  // One difference from the card printed in June is expected: its semester is no longer the active
  // one. The attendance is taken from a fresh card, and the rest must match, the names of the
  // signatories included.
  const ofOldYear = { ...printed.rapor_settings, is_active: false }
  // The practice school makes up its roll calls anew each day.
  const { absensi } = await card(graduate, 'admin')
  expect(await card(graduate, 'admin')).toEqual({ ...printed, absensi, rapor_settings: ofOldYear })
  const transcript = await get('admin', 'rapor/transkrip', { siswa_id: graduate.id })
  expect(transcript.siswa).toMatchObject({ kelas: 'XII AKL 2', program_keahlian: expect.stringMatching(/\w/) })
  // Asked without `get`, because the homeroom teacher stands beside `data` in the answer and would
  // be lost.
  const month = await ask('admin', 'GET', 'attendance/rekap/kelas/xi-pplg-1/bulanan?bulan=2027-05')
  expect(month.data).toHaveLength(ofHomeroom.length)
  expect(month.wali_kelas.nama_guru).toBe((await card(repeater, 'admin')).wali_kelas.nama)
  // This morning's violations are among them.
  const { list } = await get('admin', 'kesiswaan/pelanggaran', { limit: '5000', semester_id: last })
  // The space after the id keeps one id from matching a longer one that begins with it. Whoever
  // had no seat in June gives undefined, which fails the comparison below.
  const sat = (siswa_id: string) => before.find((seat) => seat.startsWith(`${siswa_id} `))
  // Without this the loop would pass on an empty list and prove nothing.
  expect(list.length).toBeGreaterThan(100)
  for (const { siswa_id, Siswa } of list) expect(`${siswa_id} ${Siswa.Kelas?.id}`).toBe(sat(siswa_id))
  await days.beginSecondHalf()
  expect(await ledger('admin', 'xi-pplg-1')).toHaveLength(ofHomeroom.length)
})

test('a year that began too early is gone back on, and everybody is still promoted', async () => {
  const { records, post, begin, promote, seats, up, ...days } = await openSchool()
  const before = seats()
  await begin(next)
  // Registers the pupils in the new semester while nobody has been promoted yet. Going back must
  // leave no trace of this in the seats, nor of the newcomer placed next.
  await post('admin', 'academic/siswa-akademik/sync', { tahun_pelajaran_id: 'tp-2027', semester_id: next })
  await post('admin', 'academic/ppdb/map', { siswa_ids: ['calon-1401'], kelas_id: 'x-akl-1' })
  await begin(last)
  expect(seats()).toEqual(before)

  const { naik, lulus, dilewati } = await promote('execute')
  // Those who move up and those who graduate add up to the whole school. None is skipped for
  // having been registered too early, and none is held, as no council has met.
  expect([naik + lulus, dilewati]).toEqual([before.length, 0])
  days.comeBackOn('2027-07-14')
  await begin(next)
  const staying = before.filter((seat) => !seat.includes(' xii-'))
  expect(seats()).toEqual([...staying.map(up), 'calon-1401 x-akl-1'].sort())
  const registered = records.find('academic/siswa-akademik', { semester_id: next })
  // One registration for each pupil, in the class where he sits now. Sorted lists and not sets are
  // compared, so an entry left over from the early start would show as a surplus.
  expect(registered.map(({ siswa_id, kelas_id }) => `${siswa_id} ${kelas_id}`).sort()).toEqual(seats())
  await days.beginSecondHalf()
})

test('whom a second meeting decides on after the year has begun is moved at once, with a result in the old year', async () => {
  const { records, get, post, begin, council, promote } = await openSchool()
  await council('rombels/calculate-triage')
  // The council closes without a single decision, so that the transition has pupils to hold back
  // in each grade.
  await council('finalize')
  const { belumDiputuskan } = await promote('execute')
  await begin(next)
  const { id: second } = await post('kurikulum', 'academic/pleno/sessions', {
    title: 'Sidang susulan',
    tahun_pelajaran_id: 'tp-2026',
    semester_id: last,
  })
  // The space after the grade matters: `X ` does not match `XI AKL 1`, whereas a bare `X` would
  // match all three grades.
  const late = ['X ', 'XI ', 'XII '].map((grade) =>
    belumDiputuskan.find((one: Row) => one.ditahan && one.nama_kelas.startsWith(grade)),
  )
  const meeting = `academic/pleno/sessions/${second}`
  // The place in the list joins pupil and decision: the one from grade X moves up, the one from XI
  // repeats, and the one from XII graduates.
  for (const [place, keputusan_akhir] of ['NAIK', 'TINGGAL_KELAS', 'NAIK'].entries())
    await post('kurikulum', `${meeting}/students/${late[place].id}/decide`, { keputusan_akhir })
  await post('kurikulum', `${meeting}/finalize`)
  await post('kurikulum', `${meeting}/sync-to-transition`, { target_tahun_pelajaran_id: 'tp-2027' })

  const standing = late.map(({ id }) => {
    const { status, kelas_id } = records.get('academic/siswa', id)!
    // A graduate has no class that could be found, so the name is undefined, as the third row
    // below expects.
    return [status, records.get('academic/kelas', kelas_id)?.nama_kelas]
  })
  const [junior, repeater, senior] = late
  expect(standing).toEqual([
    ['AKTIF', junior.nama_kelas.replace('X ', 'XI ')],
    ['AKTIF', repeater.nama_kelas],
    ['LULUS', undefined],
  ])
  // In the old semester the junior keeps his old class on the card, though he already sits in the
  // next one.
  const card = await get('admin', 'rapor/detail', { siswa_id: junior.id, semester_id: last })
  expect(card).toMatchObject({ keputusan_transisi: 'NAIK', siswa: { kelas: junior.nama_kelas } })

  const ofOldYear = { tahun_pelajaran_id: 'tp-2026' }
  // The senior graduates only through the second meeting, after the year has turned, and must
  // still enter the old year's register.
  const { entries } = await get('admin', 'correspondence/clearance-bast/buku-ekspedisi', ofOldYear)
  expect(entries).toContainEqual(expect.objectContaining({ siswa_id: senior.id }))

  // Results that turn out to be wrong are heard again by name, and the old papers follow.
  const { id: third } = await post('kurikulum', 'academic/pleno/sessions', {
    title: 'Peninjauan kembali',
    tahun_pelajaran_id: 'tp-2026',
    semester_id: last,
  })
  for (const { id } of [junior, senior])
    await post('kurikulum', `academic/pleno/sessions/${third}/students/${id}/decide`, {
      keputusan_akhir: 'TINGGAL_KELAS',
    })
  await post('kurikulum', `academic/pleno/sessions/${third}/finalize`)
  // Synchronising twice must end in the same state as once: nobody may be moved down a second
  // time.
  for (let run = 0; run < 2; run += 1)
    await post('kurikulum', `academic/pleno/sessions/${third}/sync-to-transition`, {
      target_tahun_pelajaran_id: 'tp-2027',
    })
  // Both return to the class they came from, the graduate as an active pupil again, and their
  // cards change from `NAIK` to `MENETAP`.
  for (const { id, nama_kelas } of [junior, senior]) {
    const { status, kelas_id } = records.get('academic/siswa', id)!
    expect([status, records.get('academic/kelas', kelas_id)?.nama_kelas]).toEqual(['AKTIF', nama_kelas])
    const then = await get('admin', 'rapor/detail', { siswa_id: id, semester_id: last })
    expect(then).toMatchObject({ keputusan_transisi: 'MENETAP', siswa: { kelas: nama_kelas } })
  }
})

test('whoever comes, goes or returns around the turn sits where he belongs', async () => {
  const { records, ask, post, begin, promote } = await openSchool()
  const inClass = (kelas_id: string) => records.find('academic/siswa', { kelas_id, status: 'AKTIF' })
  const standingOf = (id: string) => {
    const { status, kelas_id } = records.get('academic/siswa', id)!
    return `${status} ${kelas_id}`
  }
  // Sends the status alone. Which class the pupil returns to is for the school to find out, and
  // that is what the test checks.
  const reactivate = ({ id }: Row) => ask('admin', 'PUT', `academic/siswa/${id}`, { status: 'AKTIF' })
  const [mover, graduate] = [inClass('xi-pplg-1')[0]!, inClass('xii-akl-2')[0]!]
  const arrival = { nama_siswa: 'Pindahan', sekolah_asal: 'SMKN 1 Garut', kelas_tujuan: 'XI PPLG 1' }
  // He arrives for the coming year, on a day after the clock's 16 June, so the promotion must not
  // lift him: `XI PPLG 1` is already his new class.
  const { siswa_id: arrived } = await post('tu', 'correspondence/mutasi/issue-masuk', {
    ...arrival,
    tanggal_masuk: '2027-07-19',
    nomor_surat: '421.5/1',
  })
  // Entered for grade X of the coming year, he too keeps `x-akl-1` and only turns from
  // `AKTIF_PPDB` to `AKTIF`.
  const { id: entered } = await post('admin', 'academic/siswa', {
    nama_siswa: 'Baru',
    status: 'AKTIF_PPDB',
    kelas_id: 'x-akl-1',
  })
  await promote('execute')
  await reactivate(graduate)
  expect(standingOf(graduate.id)).toBe('AKTIF xii-akl-2')
  // He leaves between the promotion and the new semester. Returning after the turn, he must sit in
  // `xii-pplg-1`, as if he had been promoted with his class.
  await post('admin', 'academic/siswa/bulk-status', { ids: [mover.id], status: 'MUTASI', tanggal: '2027-07-01' })
  await begin(next)
  await reactivate(mover)
  expect([mover.id, arrived, entered].map(standingOf)).toEqual(['AKTIF xii-pplg-1', 'AKTIF xi-pplg-1', 'AKTIF x-akl-1'])

  // A council for the old year judges those who sat in it then.
  const { id } = await post('kurikulum', 'academic/pleno/sessions', {
    title: 'Sidang susulan',
    tahun_pelajaran_id: 'tp-2026',
    semester_id: last,
  })
  const judged = records.find('pleno/candidates', { session_id: id })
  // The graduate brought back is the only candidate, listed under his class of the old year.
  // Neither the mover nor the two newcomers may appear.
  expect(judged.map(({ siswa_id, kelas_id }) => `${siswa_id} ${kelas_id}`)).toEqual([`${graduate.id} xii-akl-2`])
})
