/*
 * Follows lessons through a trial school: opening, the roll, gate passes, leave, substitutes and
 * changes to the timetable. Requests go through `ask` under the name of a role, while `sessionsOf`
 * and `dayOf` show what the records then say about a date; some situations are put straight into
 * the records. What a lesson is depends on the time, so many tests freeze the date with `openAt`
 * and move it with `clock`, and the order of clock changes and requests is part of the test. Each
 * test opens a trial of its own.
 */
import { afterEach, expect, test, vi } from 'vitest'

import { openTrial } from '../engine/trial.ts'
import { bellOf } from '../schedule/hours.ts'
import { dayOf } from './days.ts'
import { isPlanned, sessionsOf, type Session } from './sessionsOfDay.ts'

const path = 'attendance/sesi-absensi'
const timetable = 'kurikulum/jadwal-kbm'

// Tests that call `openTrial` directly run on the real clock, so a frozen date must not outlive
// the test that set it.
afterEach(() => void vi.useRealTimers())
/**
 * Takes a date and time to the minute, such as '2026-10-06T08:47', and adds seconds and the
 * offset. A string that already has seconds would become invalid.
 */
const clock = (time: string) => vi.setSystemTime(`${time}:00+07:00`)

/** On a Tuesday in the middle of the semester. */
function openAt(time: string) {
  // Just `Date` is faked, so timers keep running and awaited requests can finish. The clock is set
  // before the trial opens, so that whatever is built from the current day sees this Tuesday.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(`2026-10-06T${time}:00+07:00`) })
  const trial = openTrial()
  // `include_scheduled` brings in lessons that nobody has opened yet; the tests need those for
  // their `jadwal_kbm_id`.
  const lessonsOf = async (who: string, guru_id: string): Promise<(Session & { isReadyToOpen: boolean })[]> =>
    (await trial.ask(who, 'GET', `${path}?guru_id=${guru_id}&include_scheduled=true`)).data
  return { ...trial, lessonsOf }
}

test('a teacher opens the present lesson once and takes the attendance, and nobody else does', async () => {
  const { ask } = openTrial()
  const sessions = 'attendance/sesi-absensi'
  const today = await ask('guru', 'GET', `${sessions}?guru_id=guru-guru&include_scheduled=true&summary=true`)
  const lesson = today.data.find((one: { isReadyToOpen: boolean }) => one.isReadyToOpen)
  const { data: opened } = await ask('guru', 'POST', sessions, { jadwal_kbm_id: lesson.jadwal_kbm_id })
  // The same lesson a second time is a conflict, even from the teacher who opened it.
  expect(await ask('guru', 'POST', sessions, { jadwal_kbm_id: lesson.jadwal_kbm_id })).toMatchObject({ status: 409 })

  const { data: pupils } = await ask('guru', 'GET', `${sessions}/${opened.id}/attendance`)
  const tap = { siswa_id: pupils[0].siswa_id, status: 'TERLAMBAT' }
  // Duty staff are refused before the teacher's own tap goes through, so the single TERLAMBAT in
  // the summary below is his.
  expect(await ask('piket', 'POST', `${sessions}/${opened.id}/tap-siswa`, tap)).toMatchObject({ status: 403 })
  await ask('guru', 'POST', `${sessions}/${opened.id}/tap-siswa`, tap)
  const { data } = await ask('guru', 'GET', `${sessions}/${opened.id}`)
  expect(data).toMatchObject({ isLive: true, summary: { TERLAMBAT: 1, total: pupils.length } })
})

test('a scan after the tolerance is late and counts once; a mark by hand is never late', async () => {
  const { ask } = openTrial()
  // Times are counted from the real present, since this test freezes nothing. The lesson therefore
  // began 40 minutes ago and is still running.
  const at = (minutes: number) => new Date(Date.now() + minutes * 60_000).toISOString()
  const lesson = { kelas_id: 'x-akl-1', guru_id: 'guru-guru', waktu_mulai: at(-40), waktu_selesai: at(40) }
  const { data: opened } = await ask('guru', 'POST', 'attendance/sesi-absensi', lesson)
  const address = `attendance/sesi-absensi/${opened.id}`
  const [one, other] = (await ask('guru', 'GET', `${address}/attendance`)).data
  const tap = (body: object) => ask('guru', 'POST', `${address}/tap-siswa`, { status: 'HADIR', ...body })
  // The scan asks for HADIR, but 40 minutes after the start it is stored as late. A second scan of
  // the same card is a conflict.
  expect(await tap({ rfid: one.siswa_id })).toMatchObject({ data: { status: 'TERLAMBAT' } })
  expect(await tap({ rfid: one.siswa_id })).toMatchObject({ status: 409 })
  // Naming the pupil by id counts as a mark by hand, which keeps the status that was asked for at
  // the very same minute.
  expect(await tap({ siswa_akademik_id: other.siswa_id })).toMatchObject({ data: { status: 'HADIR' } })
  expect(await ask('guru', 'DELETE', address)).toMatchObject({ status: 403 })
})

test('the locator gives students no numbers', async () => {
  const { data } = await openTrial().ask('siswa', 'GET', 'attendance/posisi-guru?q=matematika')
  // Without this check the next one would also pass on an empty list.
  expect(data.length).toBeGreaterThan(0)
  expect(data.filter(({ no_hp }: { no_hp?: string }) => no_hp)).toEqual([])
})

test('approved leave stands on the roll, and a finished session stays finished', async () => {
  const { ask, records, school } = openTrial()
  const lesson = { kelas_id: 'xi-pplg-1', guru_id: 'guru-guru' }
  const { data: opened } = await ask('guru', 'POST', 'attendance/sesi-absensi', lesson)
  const address = `attendance/sesi-absensi/${opened.id}`
  const roll = async () => (await ask('guru', 'GET', `${address}/attendance`)).data
  const [{ siswa_id }] = await roll()
  const leaves = 'kurikulum/wali-kelas/permohonan-izin'
  const days = { tanggal_mulai: opened.tanggal, tanggal_selesai: opened.tanggal, decided_at: '2026-01-05T08:00:00Z' }
  // A pass through the gate would also tell something about the pupil's day. With those gone, the
  // leave alone decides what the roll shows.
  for (const { id } of records.find('attendance/gerbang', { orang_id: siswa_id }))
    records.remove('attendance/gerbang', id)
  // An existing leave serves as the template; the fields after the spread replace its dates,
  // student and status.
  records.put(leaves, { ...records.find(leaves)[0]!, ...days, siswa_id, tipe_izin: 'SAKIT', status: 'DISETUJUI' })
  expect((await roll())[0]).toMatchObject({ siswa_id, status: 'SAKIT' })
  const present = async (who: string) =>
    (await ask(who, 'POST', `${address}/tap-siswa`, { siswa_id, status: 'HADIR' })).status
  // The class officer cannot overrule the approved leave, but the teacher can. His mark comes
  // second and is the one that the next check relies on.
  expect([await present('petugas'), await present('guru')]).toEqual([409, 200])
  // He is back, though the gate has not seen him.
  const call = { records, shared: school.store.of('system') }
  expect(dayOf(call, siswa_id, opened.tanggal).status).toBe('HADIR')
  // Whom the school sends elsewhere has only set out from here.
  records.put(leaves, { ...records.find(leaves)[0]!, ...days, siswa_id, tipe_izin: 'DISPENSASI', status: 'DISETUJUI' })
  // The mark in the lesson is still HADIR. Against a sick leave it made the day present, but
  // against DISPENSASI it does not.
  expect(dayOf(call, siswa_id, opened.tanggal).status).toBe('DISPEN')

  await ask('guru', 'PUT', address, { status: 'SELESAI' })
  // SELESAI is final: going back to BERLANGSUNG is refused with 422.
  expect(await ask('guru', 'PUT', address, { status: 'BERLANGSUNG' })).toMatchObject({ status: 422 })
})

test('a delegated lesson names who stands in; of the teacher a class officer says nothing, and is told no reasons', async () => {
  const { ask, records } = openTrial()
  const lessons = 'kurikulum/jadwal-kbm'
  for (const row of records.find(lessons, { kelas_id: 'xi-pplg-1' }))
    records.put(lessons, { ...row, guru_pelaksana_id: 'guru-piket' })
  const sessions = 'attendance/sesi-absensi'
  const { data } = await ask('petugas', 'GET', `${sessions}?kelas_id=xi-pplg-1&include_scheduled=true`)
  const lesson = data.find((one: { isReadyToOpen: boolean; isLive: boolean }) => one.isReadyToOpen || one.isLive)
  expect(lesson.guru_pengganti_nama).toBe(records.get('academic/guru', 'guru-piket')!.nama_guru)
  const status = (who: string) =>
    ask(who, 'PATCH', `${sessions}/${lesson.id}/absen-guru/guru-piket`, { status: 'SAKIT', catatan: 'Rawat inap' })
  // The officer's attempt is refused, so the reason in the record comes from duty staff.
  expect([(await status('petugas')).status, (await status('piket')).status]).toEqual([403, 200])
  // Searching the whole answer as text catches the reason in whatever field it might appear.
  const told = async (who: string) =>
    JSON.stringify(await ask(who, 'GET', `${sessions}/${lesson.id}`)).includes('Rawat inap')
  expect([await told('petugas'), await told('piket')]).toEqual([false, true])
})

test('a lesson that is opened early begins with its bell, and whoever was at the gate in time stays punctual', async () => {
  const { ask, records, school, lessonsOf } = openAt('08:17')
  const lesson = (await lessonsOf('walikelas', 'guru-walikelas')).find((one) => one.isReadyToOpen)!
  const waktu_mulai = '2026-10-06T08:17:00+07:00'
  const { data } = await ask('walikelas', 'POST', path, { jadwal_kbm_id: lesson.jadwal_kbm_id, waktu_mulai })
  // Opened 13 minutes early, the lesson takes its bell at 08:30 as the start and not the 08:17
  // that was sent.
  expect(data.waktu_mulai).toBe('2026-10-06T08:30:00+07:00')

  const pupils = (await ask('walikelas', 'GET', `${path}/${data.id}/attendance`)).data
  const [punctual, late] = pupils.map(({ siswa_id }: { siswa_id: string }) => siswa_id)
  // Earlier passes are cleared first, so that the pupil has exactly one arrival, with the status
  // and time given here.
  const passed = (siswa_id: string, status: string, time: string) => {
    for (const { id } of records.find('attendance/gerbang', { orang_id: siswa_id }))
      records.remove('attendance/gerbang', id)
    const tap = { tanggal: '2026-10-06', arah: 'GERBANG_DATANG', device_id: '' } as const
    const waktu = `2026-10-06T${time}:00+07:00`
    records.put('attendance/gerbang', { ...tap, id: `tap-${siswa_id}`, orang_id: siswa_id, status, waktu })
  }
  passed(punctual, 'HADIR', '06:50')
  passed(late, 'TERLAMBAT', '08:40')
  // This is 17 minutes after the bell, late for the lesson whatever the gate recorded.
  clock('2026-10-06T08:47')
  const scan = (rfid: string) => ask('walikelas', 'POST', `${path}/${data.id}/tap-siswa`, { rfid, status: 'HADIR' })
  // Only the second has been told to the student office by the gate.
  expect([(await scan(punctual)).data, (await scan(late)).data]).toMatchObject([
    { status: 'TERLAMBAT', terlambat_di_gerbang: false },
    { status: 'TERLAMBAT', terlambat_di_gerbang: true },
  ])
  const call = { records, shared: school.store.of('system') }
  // The day follows the gate here: the pupil who passed at 06:50 stays HADIR, although his scan in
  // the lesson was late.
  expect([punctual, late].map((id) => dayOf(call, id, '2026-10-06').status)).toEqual(['HADIR', 'TERLAMBAT'])
})

test('whoever takes a lesson over in October has missed none of September, and a lesson placed anew was held', async () => {
  const { ask, records, lessonsOf } = openAt('07:05')
  const [first] = await lessonsOf('guru', 'guru-guru')
  await ask('guru', 'POST', path, { jadwal_kbm_id: first!.jadwal_kbm_id })
  const before = records.get(timetable, first!.jadwal_kbm_id)!
  // The same lesson goes back in without its old id, so it gets a new one and no longer matches
  // the session opened under the old.
  const { id, ...same } = before
  await ask('kurikulum', 'DELETE', `${timetable}/${id}`)
  const { data: anew } = await ask('kurikulum', 'POST', timetable, same)
  const given = (date: string, guru_id: string) =>
    sessionsOf(records, date).filter((one) => one.guru_id === guru_id && one.kelas_id === before.kelas_id)
  // The pattern holds one element, so it also proves that the new row adds no second lesson beside
  // the one that was held.
  expect(given('2026-10-06', 'guru-guru')).toMatchObject([{ is_new: true }])

  clock('2026-10-07T09:00')
  // A Tuesday one week back, remembered before the teacher changes so that it can be compared
  // afterwards.
  const [past] = given('2026-09-29', 'guru-guru')
  // Somebody with no lesson on Tuesdays, so that the change of teacher meets no clash.
  const free = records
    .find('academic/guru', { jenis_ptk: 'PENDIDIK' })
    .find((guru) => !records.find(timetable, { guru_id: guru.id, hari: 'SELASA' }).length)!
  expect((await ask('kurikulum', 'PUT', `${timetable}/${anew.id}`, { guru_id: free.id })).status).toBe(200)
  // The change is made on 7 October: 29 September stays exactly as it was, and 13 October, the
  // next Tuesday, belongs to the new teacher.
  expect(given('2026-09-29', 'guru-guru')).toEqual([past])
  expect(given('2026-09-29', free.id)).toEqual([])
  expect(given('2026-10-13', free.id)).toHaveLength(1)
})

test('a substitute finds the lesson on his home, its teacher no longer does, and a mistake does not undo that', async () => {
  const { ask, records, lessonsOf } = openAt('07:05')
  const lesson = (await lessonsOf('piket', 'guru-guru')).at(-1)!
  // The start counts as inside and the end as outside, so a lesson that ends just as this one
  // begins does not make its teacher busy.
  const runs = (one: Session) => one.waktu_mulai! <= lesson.waktu_mulai! && lesson.waktu_mulai! < one.waktu_selesai!
  const busy = sessionsOf(records, '2026-10-06').find((one) => runs(one) && one.id !== lesson.id)!
  const replace = (guru_inval_id: unknown) =>
    ask('piket', 'PATCH', `${path}/${lesson.id}/absen-guru/guru-guru`, { status: 'SAKIT', guru_inval_id })
  // Whoever is teaching at that moment cannot stand in.
  expect((await replace(busy.guru_id)).status).toBe(409)
  // The substitute is named, withdrawn with null and named again; the answer must follow each
  // time.
  for (const standIn of ['guru-kesiswaan', null, 'guru-kesiswaan'])
    expect((await replace(standIn)).data.guru_pelaksana_id).toBe(standIn)
  const waitsFor = async (who: string) =>
    (await ask(who, 'GET', 'dashboard/my-action-hub')).data.actions.some(
      ({ id }: { id: string }) => id === `sesi-${lesson.id}`,
    )
  expect([await waitsFor('kesiswaan'), await waitsFor('guru')]).toEqual([true, false])
  for (const who of ['kesiswaan', 'guru'])
    expect((await ask(who, 'GET', 'notifications/my')).data.recentNotifications[0].subject).toContain('menggantikan')

  // The first 16 characters reach to the minute, which is the form that `clock` expects.
  clock(String(lesson.waktu_mulai).slice(0, 16))
  const { data } = await ask('kesiswaan', 'POST', path, { jadwal_kbm_id: lesson.jadwal_kbm_id })
  expect(data.guru_status).toBe('INVAL')
  const again = { status: 'SAKIT', guru_inval_id: 'guru-kesiswaan' }
  // Saying it again after the lesson was opened changes nothing for the substitute: `guru_status`
  // speaks of the sick teacher, `teacherStatus` of the one who gives the lesson.
  expect((await ask('piket', 'PATCH', `${path}/${data.id}/absen-guru/guru-guru`, again)).data).toMatchObject({
    guru_status: 'SAKIT',
    teacherStatus: 'INVAL',
  })
  // Deleting the opened session brings the planned lesson back under its earlier id, with the
  // substitution still in force.
  await ask('admin', 'DELETE', `${path}/${data.id}`)
  expect((await lessonsOf('piket', 'guru-kesiswaan')).at(-1)).toMatchObject({
    id: lesson.id,
    guru_status: 'SAKIT',
    teacherStatus: 'BELUM_TAP', // he is waited for
    guru_pelaksana_id: 'guru-kesiswaan',
  })
  const { data: own } = await ask('guru', 'POST', path, { jadwal_kbm_id: lesson.jadwal_kbm_id })
  // Once the teacher opens the lesson himself, he is present and the substitute is dropped from
  // it.
  expect(own).toMatchObject({ guru_status: 'HADIR', guru_pelaksana_id: null })
})

test('a ceremony that runs into a lesson keeps its teacher, and so does the tolerance of the school', async () => {
  const { ask, lessonsOf } = openAt('07:00')
  const from = (waktu_selesai: string) => ({
    nama: 'Upacara Khusus',
    jenis_kegiatan: 'UPACARA',
    hari: ['SELASA'],
    waktu_mulai: '07:00',
    waktu_selesai,
    target_semua_kelas: true,
    berlaku_mulai: '2026-07-14',
  })
  await ask('kesiswaan', 'POST', 'kesiswaan/jadwal-kegiatan', from('07:20'))
  // This is 28 minutes after the ceremony began but 8 after it ended, and the teacher still counts
  // as punctual.
  clock('2026-10-06T07:28')
  const open = async (who: string) => {
    // The role name also forms the teacher's id: 'guru' asks for 'guru-guru'.
    const [lesson] = await lessonsOf(who, `guru-${who}`)
    return (await ask(who, 'POST', path, { jadwal_kbm_id: lesson!.jadwal_kbm_id })).data.guru_status
  }
  expect(await open('guru')).toBe('HADIR')
})

test('two groups of a class have each their own history, and an hour that is handed over its own teacher', async () => {
  const { ask, records, lessonsOf } = openAt('07:05')
  const [lesson] = await lessonsOf('guru', 'guru-guru')
  const first = records.get(timetable, lesson!.jadwal_kbm_id)!
  const free = records
    .find('academic/guru', { jenis_ptk: 'PENDIDIK' })
    .find((guru) => !records.find(timetable, { guru_id: guru.id, hari: 'SELASA' }).length)!
  // A second row for the same class and hour, with another subject and teacher, stands for the
  // other group.
  records.put(timetable, { ...first, id: 'beside', mapel_id: 'BIN', guru_id: free.id })
  await ask('guru', 'POST', path, { jadwal_kbm_id: first.id })
  clock('2026-10-07T09:00')
  await ask('kurikulum', 'DELETE', `${timetable}/${first.id}`)
  // Just the first group's lesson was opened and its row is now deleted. The other group must
  // still show its own missed lesson, not the held one beside it.
  expect(sessionsOf(records, '2026-10-06', free.id)).toMatchObject([{ mapel_id: 'BIN', guru_status: 'ALPA' }])

  const [double] = sessionsOf(records, '2026-10-08', 'guru-guru')
  // The session covers two neighbouring slots, which the delegation below pulls apart.
  expect(double!.slot_selesai).toBe(Number(double!.slot_mulai) + 1)
  const stand_in = records
    .find('academic/guru', { jenis_ptk: 'PENDIDIK' })
    .find((guru) => !records.find(timetable, { guru_id: guru.id, hari: 'KAMIS' }).length)!
  // One row is handed over, the one for the first slot, so the second stays with the usual
  // teacher.
  const schedule_ids = [double!.jadwal_kbm_id]
  await ask('kurikulum', 'PUT', `${timetable}/delegasi`, { schedule_ids, guru_pelaksana_id: stand_in.id })
  expect(records.find('notifications/logs', { user_id: 'guru' }).at(-1)?.subject).toBe(
    `${stand_in.nama_guru} menggantikan Anda`,
  )
  const hours = (guru_id: string) => {
    const [{ slot_mulai, slot_selesai }] = sessionsOf(records, '2026-10-08', guru_id) as [Session]
    return [slot_mulai, slot_selesai]
  }
  expect([hours(stand_in.id), hours('guru-guru')]).toEqual([
    [double!.slot_mulai, double!.slot_mulai],
    [double!.slot_selesai, double!.slot_selesai],
  ])
})

test("a page that stayed open overnight does not open yesterday's lesson today", async () => {
  const { ask, lessonsOf } = openAt('07:05')
  const [lesson] = await lessonsOf('guru', 'guru-guru')
  clock('2026-10-07T07:00')
  // The id belongs to Tuesday's timetable and it is Wednesday now, so the request is a conflict
  // and opens nothing.
  expect((await ask('guru', 'POST', path, { jadwal_kbm_id: lesson!.jadwal_kbm_id })).status).toBe(409)
})

test("a substitute's own leave touches the lessons that he has taken over, and passes them on", async () => {
  const { ask, records } = openAt('07:00')
  const date = '2026-10-07'
  const day = { tanggal_mulai: date, tanggal_selesai: date }
  // The lessons are remembered before any leave is entered, so they can be followed from one
  // substitute to the next.
  const given = sessionsOf(records, date, 'guru-guru').map(({ jadwal_kbm_id }) => jadwal_kbm_id)
  const substituteFor = async (guru_id: string): Promise<string> =>
    (await ask('piket', 'GET', `piket/guru-izin/inval-recommendations?guru_id=${guru_id}&tanggal_mulai=${date}`))
      .data[0].id
  async function stayAway(guru_id: string, guru_inval_id?: string) {
    const { data } = await ask('piket', 'POST', 'piket/guru-izin', {
      ...day,
      guru_id,
      tipe_izin: 'SAKIT',
      alasan: 'Demam',
    })
    // The impact is read before the approval, while the lessons still belong to the person who is
    // about to be away.
    const impact = await ask('piket', 'GET', `piket/guru-izin/preview-impact?guru_id=${guru_id}&tanggal_mulai=${date}`)
    await ask('piket', 'PATCH', `piket/guru-izin/${data.id}/approve`, { guru_inval_id })
    return impact.data.flatMap(({ sessions }: { sessions: object[] }) => sessions).length
  }
  // A set shrinks to one entry when the remembered lessons share a substitute, so comparing it
  // with a single name covers them all.
  const teachers = () =>
    new Set(
      sessionsOf(records, date).flatMap((one) => (given.includes(one.jadwal_kbm_id) ? one.guru_pelaksana_id : [])),
    )
  const first = await substituteFor('guru-guru')
  await stayAway('guru-guru', first)
  expect(teachers()).toEqual(new Set([first]))
  const second = await substituteFor(first)
  // The first substitute's absence must touch at least the lessons he took over, besides any of
  // his own.
  expect(await stayAway(first, second)).toBeGreaterThanOrEqual(given.length)
  expect(teachers()).toEqual(new Set([second]))
  expect(sessionsOf(records, date, second).map(({ jadwal_kbm_id }) => jadwal_kbm_id)).toEqual(
    expect.arrayContaining(given),
  )
  // No successor is named this time, so the lessons are left without a substitute instead of
  // staying with one who is away.
  await stayAway(second)
  expect(teachers()).toEqual(new Set([null]))

  // Nobody loses points by his leave.
  const asked = async () =>
    (await ask('guru', 'GET', 'attendance/leaderboard/guru')).data.find(({ id }: { id: string }) => id === 'guru-guru')
  // The total is read on the morning of the leave and again a day later. It must not grow by the
  // lessons that fell on that day.
  clock('2026-10-07T07:00')
  const { kbm_total } = await asked()
  clock('2026-10-08T07:00')
  expect((await asked()).kbm_total).toBe(kbm_total)
})

test('whoever is sent home misses the next lesson with leave, and who is on an errand is said to be out', async () => {
  const { ask, records, lessonsOf } = openAt('07:25')
  const [lesson] = await lessonsOf('guru', 'guru-guru')
  const { data } = await ask('guru', 'POST', path, { jadwal_kbm_id: lesson!.jadwal_kbm_id })
  const roll = async () => (await ask('guru', 'GET', `${path}/${data.id}/attendance`)).data
  // Takes pupils who came through the gate on time and have no note, so that what the roll says
  // later comes from the permits.
  const isThere = ({ siswa_id, catatan }: { siswa_id: string; catatan: string | null }) =>
    !catatan && records.find('attendance/gerbang', { orang_id: siswa_id })[0]?.status === 'HADIR'
  const [ill, out] = (await roll()).filter(isThere).map(({ siswa_id }: { siswa_id: string }) => siswa_id)
  const sent = (siswa_id: string, tipe_izin: string) =>
    ask('piket', 'POST', 'kesiswaan/piket', { siswa_id, tipe_izin, alasan: 'Sakit' })
  expect([(await sent(ill, 'PULANG_AWAL')).status, (await sent(out, 'IZIN_KELUAR')).status]).toEqual([200, 200])
  const rows = (await roll()).filter(({ siswa_id }: { siswa_id: string }) => [ill, out].includes(siswa_id))
  // Going home early counts as leave in the next lesson. An errand leaves the status open and just
  // adds the note. The filter keeps the order of the roll, in which the ill pupil was found first.
  expect(rows).toMatchObject([
    { status: 'IZIN', catatan: 'Pulang Awal: Sakit' },
    { status: 'BELUM_TAP', catatan: 'Izin Keluar: Sakit' },
  ])
  // The teacher marks the pupil ALPA although he was sent home; the tracking must not report that
  // as an anomaly.
  await ask('guru', 'POST', `${path}/${data.id}/tap-siswa`, { siswa_id: ill, status: 'ALPA' })
  const { details } = (await ask('kesiswaan', 'GET', `attendance/rekap/siswa/${ill}/tracking`)).data
  expect(details.at(-1)).toMatchObject({ tanggal: '2026-10-06', anomali: { is_anomali: false } })
})

test('a teacher is present once he keeps the roll, also when a lesson was opened for him or entered beforehand', async () => {
  const { ask } = openAt('07:05')
  // The clock stands at 07:05 on the 6th, so the same hours give a past, a running and a future
  // lesson, depending on the day.
  const enter = (day: string, who: string) =>
    ask(who, 'POST', path, {
      kelas_id: 'xi-pplg-1',
      guru_id: 'guru-guru',
      waktu_mulai: `${day}T07:00:00+07:00`,
      waktu_selesai: `${day}T08:00:00+07:00`,
    })
  const past = (await enter('2026-10-05', 'guru')).data
  const now = (await enter('2026-10-06', 'admin')).data
  const later = (await enter('2026-10-07', 'guru')).data
  // Entered by the administrator, the running lesson is live, but its teacher still counts as not
  // arrived.
  expect([now, later]).toMatchObject([
    { isLive: true, guru_status: 'BELUM_TAP' },
    { isLive: false, guru_status: 'BELUM_TAP', status: 'TERJADWAL' },
  ])
  // Returns the answer to the mark together with the teacher's status after it, so one comparison
  // shows whether keeping the roll made him present.
  const mark = async ({ id }: Session) => {
    const [{ siswa_id }] = (await ask('guru', 'GET', `${path}/${id}/attendance`)).data
    const { status } = await ask('guru', 'POST', `${path}/${id}/tap-siswa`, { siswa_id, status: 'HADIR' })
    return [status, (await ask('guru', 'GET', `${path}/${id}`)).data.guru_status]
  }
  // Nobody comes late to what is entered afterwards.
  const { siswa_id: rfid } = (await ask('guru', 'GET', `${path}/${past.id}/attendance`)).data.at(-1)
  const tap = { rfid, status: 'HADIR', waktu_tap: '2026-10-06T07:05:00+07:00' }
  const scan = await ask('guru', 'POST', `${path}/${past.id}/tap-siswa`, tap)
  // The scan was sent with a time on the 6th, but the answer has 01:00 UTC on the 5th, which is
  // 08:00 local time, the end of that past lesson.
  expect(scan.data).toMatchObject({ status: 'HADIR', waktu_tap: '2026-10-05T01:00:00.000Z' })
  // The future lesson refuses the mark, and so its teacher stays BELUM_TAP.
  expect([await mark(past), await mark(now), await mark(later)]).toEqual([
    [200, 'HADIR'],
    [200, 'HADIR'],
    [409, 'BELUM_TAP'],
  ])
  // A word on his punctuality leaves the time at which he came.
  const change = { status: 'TERLAMBAT' }
  const corrected = await ask('piket', 'PATCH', `${path}/${now.id}/absen-guru/guru-guru`, change)
  // The status is corrected to late, while 00:05 UTC, or 07:05 local time, remains as the time of
  // his arrival.
  expect(corrected.data.AbsenGuru).toMatchObject([{ ...change, waktu_tap: '2026-10-06T00:05:00.000Z' }])
  // Ten minutes before it begins, the lesson that refused the roll a day earlier accepts it.
  clock('2026-10-07T06:50')
  expect(await mark(later)).toEqual([200, 'HADIR'])
})

test('the hours of a lesson that is handed over are planned for whoever gives it', async () => {
  const { ask, records } = openAt('15:30')
  const share = async () =>
    (await ask('kurikulum', 'GET', 'kurikulum/rekap-kbm')).data.map((row: { persentase: number }) => row.persentase)
  for (const row of records.find(timetable, { guru_id: 'guru-guru' }))
    records.put(timetable, { ...row, guru_pelaksana_id: 'guru-piket' })
  expect(Math.max(...(await share()))).toBeLessThanOrEqual(100)
})

test('while the timetable is made anew, the hours that were held stay held', async () => {
  const { ask } = openAt('07:00')
  // Adds up the held hours of the whole list, so hours that merely move from one teacher to
  // another do not disturb the comparison.
  const held = async () =>
    (await ask('kurikulum', 'GET', 'kurikulum/rekap-kbm')).data.reduce(
      (sum: number, { jp_terlaksana }: { jp_terlaksana: number }) => sum + jp_terlaksana,
      0,
    )
  const before = await held()
  await ask('kurikulum', 'POST', `${timetable}/clear`, { semester_id: 'tp-2026-ganjil' })
  // All but what has just begun today.
  expect(await held()).toBeGreaterThan(0.98 * before)
})

test('a lesson that the class began without its teacher adds nothing to his hours', async () => {
  const { ask, records } = openAt('05:00')
  const [row] = records.find(timetable, { guru_id: 'guru-guru', hari: 'SELASA' })
  // Three addresses count a teacher's lessons in their own ways. They are read together, because
  // an absence has to take the lesson out of each.
  const given = async () => {
    const [hours, day, standings] = await Promise.all([
      ask('kurikulum', 'GET', 'kurikulum/rekap-kbm'),
      ask('kurikulum', 'GET', 'attendance/rekap/guru/harian'),
      ask('guru', 'GET', 'attendance/leaderboard/guru'),
    ])
    // The answers name the teacher differently, as `guru_id` or as `id`.
    const own = ({ id, guru_id }: Record<string, string>) => (guru_id ?? id) === 'guru-guru'
    return [hours.data.find(own).jp_terlaksana, day.data.find(own).total_jp, standings.data.find(own).kbm_count]
  }
  const before = await given()
  clock(`2026-10-06T${bellOf(records, row!)!.jam_mulai}`)
  const { data } = await ask('kurikulum', 'POST', path, { jadwal_kbm_id: row!.id })
  // The opened lesson first changes the figures; without this check, the return to the old ones
  // below would prove nothing.
  expect(await given()).not.toEqual(before)
  const say = (status: string) => ask('piket', 'PATCH', `${path}/${data.id}/absen-guru/guru-guru`, { status })
  for (const status of ['ALPA', 'SAKIT']) {
    expect((await say(status)).status).toBe(200)
    expect(await given()).toEqual(before)
  }

  // Two hours that he makes up for later are two, though the timetable does not have them.
  clock('2026-10-06T17:00')
  const [jp] = await given()
  const { kelas_id, mapel_id, guru_id } = row!
  // 15:20 to 16:50 is 90 minutes, which has to count as two lesson hours.
  const hours = { waktu_mulai: '2026-10-06T15:20:00+07:00', waktu_selesai: '2026-10-06T16:50:00+07:00' }
  const made = { kelas_id, mapel_id, guru_id, jenis_kegiatan: 'KBM' }
  await ask('guru', 'POST', path, { ...made, ...hours })
  expect((await given())[0]).toBe(jp + 2)

  // So are two in the holidays, while the semester is still the running one.
  clock('2026-12-22T10:00')
  // The figure is read anew, since the weeks in between have added hours of their own.
  const [sofar] = await given()
  const holiday = { waktu_mulai: '2026-12-22T08:00:00+07:00', waktu_selesai: '2026-12-22T09:30:00+07:00' }
  await ask('guru', 'POST', path, { ...made, ...holiday })
  expect((await given())[0]).toBe(sofar + 2)
})

test('a leave that is approved in the evening leaves that day and its lessons as they were', async () => {
  const { ask, records, school } = openAt('07:00')
  const date = '2026-10-06'
  const call = { records, shared: school.store.of('system') }
  // Captures the status of the day followed by the sessions that are no longer just planned, so
  // one comparison covers both.
  const held = () => [
    dayOf(call, 'guru-guru', date).status,
    ...sessionsOf(records, date, 'guru-guru').filter((one) => !isPlanned(one)),
  ]
  clock(`${date}T20:00`)
  const before = held()
  // Makes sure that there is something to preserve: a present teacher and at least one lesson
  // beside his status.
  expect([before[0], before.length > 1]).toEqual(['HADIR', true])
  const leave = {
    guru_id: 'guru-guru',
    tipe_izin: 'SAKIT',
    alasan: 'Demam',
    tanggal_mulai: date,
    tanggal_selesai: date,
  }
  const { id } = (await ask('piket', 'POST', 'piket/guru-izin', leave)).data
  expect((await ask('piket', 'PATCH', `piket/guru-izin/${id}/approve`, {})).status).toBe(200)
  expect(held()).toEqual(before)
})

test('a substitute has missed nothing that was over when he was asked', async () => {
  const { ask, records } = openAt('12:00')
  const date = '2026-10-06'
  const isOver = ({ waktu_selesai }: Session) => Date.parse(String(waktu_selesai)) <= Date.now()
  // Looks for a teacher who at noon has one lesson behind him and another still to finish, so that
  // the leave falls in the middle of his day.
  const { guru_id } = sessionsOf(records, date).find(
    (one) => isOver(one) && !sessionsOf(records, date, one.guru_id).every(isOver),
  )!
  const leave = { guru_id, tipe_izin: 'SAKIT', alasan: 'Demam', tanggal_mulai: date, tanggal_selesai: date }
  const { id } = (await ask('piket', 'POST', 'piket/guru-izin', leave)).data
  const [free] = (await ask('piket', 'GET', `piket/guru-izin/inval-recommendations?guru_id=${guru_id}`)).data
  expect((await ask('piket', 'PATCH', `piket/guru-izin/${id}/approve`, { guru_inval_id: free.id })).status).toBe(200)
  const taken = sessionsOf(records, date, free.id).filter((one) => one.guru_id === guru_id)
  // The substitute has taken over at least one lesson, and none that had already ended.
  expect([taken.length > 0, taken.some(isOver)]).toEqual([true, false])
})

test('who has handed a lesson over is not away with whoever gives it', async () => {
  const { ask, records, lessonsOf } = openAt('10:00')
  const isNow = ({ waktu_mulai, waktu_selesai }: Session) =>
    Date.parse(waktu_mulai!) < Date.now() && Date.now() < Date.parse(waktu_selesai!)
  const lesson = (await lessonsOf('kurikulum', '')).find((one) => isNow(one) && one.guru_id !== 'guru-guru')
  for (const row of records.find(timetable, { guru_id: lesson!.guru_id }))
    records.put(timetable, { ...row, guru_pelaksana_id: 'guru-toolman' })
  const day = { tanggal_mulai: '2026-10-06', tanggal_selesai: '2026-10-06' }
  const leave = { ...day, id: 'ill', guru_id: 'guru-toolman', tipe_izin: 'SAKIT', status: 'DISETUJUI' }
  records.put('piket/guru-izin', { ...leave, decided_at: '2026-10-05T00:00:00Z' } as never)
  const { data } = await ask('kurikulum', 'GET', 'attendance/posisi-guru')
  const positions = new Map(data.map((one: Record<string, string>) => [one.guru_id, one.status_posisi]))
  expect(positions.get(lesson!.guru_id)).toBe('STANDBY')
})

test('a lesson that its teacher enters later is no longer missed', async () => {
  const { ask, records } = openAt('10:00')
  const [row] = records.find(timetable, { guru_id: 'guru-guru', hari: 'SENIN' })
  // The row is replaced by a copy under another id, so Monday's lesson has to be recognised by
  // more than its timetable id.
  records.put(timetable, { ...row!, id: 'baru' })
  records.remove(timetable, row!.id)
  const monday = () => sessionsOf(records, '2026-10-05', 'guru-guru')
  const missed = monday().find(isPlanned)!
  const { kelas_id, mapel_id, guru_id, waktu_mulai, waktu_selesai, slot_mulai } = missed
  const hours = { tanggal: '2026-10-05', waktu_mulai, waktu_selesai }
  const enter = (who: string) =>
    ask(who, 'POST', path, { kelas_id, mapel_id, guru_id, jenis_kegiatan: 'KBM', ...hours })
  const count = monday().length
  // The request sends no slot; the answer takes it from the missed lesson, which shows that the
  // two were matched.
  expect(await enter('guru')).toMatchObject({ status: 200, data: { slot_mulai, guru_status: 'HADIR' } })
  // An entry that was not matched would stand beside the missed lesson and make the list one
  // longer.
  expect(monday()).toHaveLength(count)
  expect((await enter('guru')).status).toBe(409)

  // He forgot the roll: it is still one lesson, until somebody closes it.
  clock('2026-10-06T15:00')
  const { data: again } = await enter('guru')
  const [pupil] = (await ask('guru', 'GET', `${path}/${again.id}/attendance`)).data
  const mark = { siswa_id: pupil.siswa_id, status: 'HADIR' }
  expect((await ask('guru', 'POST', `${path}/${again.id}/tap-siswa`, mark)).status).toBe(200)
  expect(monday()).toHaveLength(count)
  await ask('guru', 'PUT', `${path}/${again.id}`, { status: 'SELESAI' })
  // After SELESAI the lesson counts as given, and entering it once more is a conflict again.
  expect((await enter('guru')).status).toBe(409)

  // Whoever enters it for him does not make him absent.
  for (const { id } of records.find(path, { tanggal: '2026-10-05' })) records.remove(path, id)
  expect(await enter('kurikulum')).toMatchObject({ status: 200, data: { guru_status: 'BELUM_TAP' } })

  // Whoever stood in and enters it under his own name has given this lesson, not another beside it.
  for (const { id } of records.find(path, { tanggal: '2026-10-05' })) records.remove(path, id)
  const standIn = { kelas_id, mapel_id, guru_id: 'guru-toolman', jenis_kegiatan: 'KBM', ...hours }
  const given = (await ask('toolman', 'POST', path, standIn)).data
  expect(given).toMatchObject({ guru_id, guru_status: 'INVAL', slot_mulai })
  // He is none of the teachers, and takes the roll all the same.
  expect((await ask('toolman', 'GET', `${path}/${given.id}/attendance`)).data[0].Siswa.nama_siswa).toBeTruthy()
  const there = () =>
    sessionsOf(records, '2026-10-05').filter((one) => one.kelas_id === kelas_id && one.slot_mulai === slot_mulai)
  expect(there()).toHaveLength(1)
  // It was another class's: the lesson is its own teacher's again.
  await ask('admin', 'DELETE', `${path}/${given.id}`)
  expect(there()[0]!.guru_pelaksana_id).toBeFalsy()
})

test('who meets a class as its lesson begins takes the lesson from nobody who comes', async () => {
  const { ask, records } = openAt('07:00')
  const date = '2026-10-06'
  // A lesson after the second slot leaves room to move the clock to ten minutes before it without
  // going back beyond the morning's start.
  const lesson = sessionsOf(records, date).find(
    (one) => isPlanned(one) && Number(one.slot_mulai) > 2 && one.guru_id !== 'guru-bpbk',
  )!
  const at = (minutes: number) => new Date(Date.parse(lesson.waktu_mulai!) + minutes * 60_000).toISOString()
  vi.setSystemTime(at(-10))
  const { kelas_id, guru_id, jadwal_kbm_id } = lesson
  // The talk runs from 10 minutes before the bell to 80 after it, so it overlaps the start of the
  // planned lesson.
  const talk = { kelas_id, guru_id: 'guru-bpbk', jenis_kegiatan: 'KBM', waktu_mulai: at(-10), waktu_selesai: at(80) }
  const { id, ...met } = (await ask('bpbk', 'POST', path, talk)).data
  expect(met.jadwal_kbm_id).toBeFalsy()
  // The planned lesson can still be opened beside the talk and keeps its own teacher.
  const { data: given } = await ask('kurikulum', 'POST', path, { jadwal_kbm_id })
  expect(given.guru_id).toBe(guru_id)

  const illness = { id: 'ill', guru_id, tanggal_mulai: date, tanggal_selesai: date, tipe_izin: 'SAKIT' }
  records.put('piket/guru-izin', { ...illness, status: 'DISETUJUI', decided_at: at(-60) } as never)
  // Nobody waits for who is ill.
  for (const one of [id, given.id]) records.remove(path, one)
  // The same request as before now takes the lesson over, because its teacher's leave was approved
  // an hour before it starts.
  expect((await ask('bpbk', 'POST', path, talk)).data).toMatchObject({ jadwal_kbm_id, guru_status: 'INVAL' })
})

test('who comes in time to two classes that he teaches together is late for neither', async () => {
  const { ask, records, lessonsOf } = openAt('05:00')
  const [lesson] = (await lessonsOf('guru', 'guru-guru')).filter(isPlanned)
  const start = Date.parse(lesson!.waktu_mulai!)
  // The second class's Tuesday is emptied first, so the copied lessons meet no others there.
  for (const row of records.find(timetable, { kelas_id: 'x-tpm-1', hari: 'SELASA' })) records.remove(timetable, row.id)
  for (const row of records.find(timetable, { kelas_id: lesson!.kelas_id, hari: 'SELASA', guru_id: 'guru-guru' }))
    records.put(timetable, { ...row, id: `${row.id}-joined`, kelas_id: 'x-tpm-1' })
  const open = async (minutes: number, kelas_id: unknown) => {
    vi.setSystemTime(start + minutes * 60_000)
    // The list is read after the clock has moved, and the class picks out which of the two
    // simultaneous lessons to open.
    const { jadwal_kbm_id } = (await lessonsOf('guru', 'guru-guru')).find((one) => one.kelas_id === kelas_id)!
    return (await ask('guru', 'POST', path, { jadwal_kbm_id })).data.guru_status
  }
  // He opens the first class after 2 minutes and the second after 14. The second opening is not
  // held against him, since he was already teaching the joint lesson.
  expect([await open(2, lesson!.kelas_id), await open(14, 'x-tpm-1')]).toEqual(['HADIR', 'HADIR'])
})
