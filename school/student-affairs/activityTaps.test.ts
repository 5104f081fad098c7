/*
 * Tests attendance at activities through requests, as the terminals and the users send them. A
 * test opens a trial school, arranges schedules, members or leave in it, asks as a named user and
 * then compares the answers or the stored records. Where the hour matters, the clock is set before
 * the trial is opened, and `onTestFinished` gives the real one back even if an expectation fails.
 * The other tests run on the real day and have to hold on any date.
 */
import { expect, onTestFinished, test, vi } from 'vitest'

import { today } from '../engine/clock.ts'
import { openTrial } from '../engine/trial.ts'

const path = 'attendance/unified-kegiatan'

// Covers who may tap, what a tap records, and that feed and report agree about it.
test('a student’s tap shows in feed and report; an unknown card and a second tap record nothing', async () => {
  const { ask, records } = openTrial()
  const { nis } = records.find('academic/siswa', { user_id: 'siswa' })[0]!
  // Taps as the student affairs office unless another user is named.
  const tap = (rfid_token: unknown, who = 'kesiswaan') =>
    ask(who, 'POST', `${path}/tap-rfid`, { rfid_token, jenis_kegiatan: 'DHUHA' })
  // A plain teacher is refused. The same request is repeated below once he coaches an activity,
  // and is still refused: the membership opens the feed to him, but not the taps of this activity.
  expect(await tap(nis, 'guru')).toMatchObject({ status: 403 })
  const [coach] = records.find('academic/struktur-anggota', { struktur_id: 'pembina-kegiatan-7' })
  // A copy of an existing membership under its own id, so the real coach stays and just the person
  // differs.
  records.put('academic/struktur-anggota', { ...coach!, id: 'pembina', guru_id: 'guru-guru', user_id: 'guru' })
  expect((await ask('guru', 'GET', `${path}/terminal-feed`)).status).toBe(200)
  expect(await tap(nis, 'guru')).toMatchObject({ status: 403 })
  expect(await tap(nis)).toMatchObject({ success: true, siswa: { nama_kelas: 'XI PPLG 1' } })
  // The entries of the array are awaited in turn. The card has tapped once already, so the same
  // one gives 409; the unknown one gives 404.
  expect([(await tap(nis)).status, (await tap('tidak-dikenal')).status]).toEqual([409, 404])

  const read = async (name: string) =>
    (await ask('kesiswaan', 'GET', `${path}/${name}?jenis_kegiatan=Pembiasaan Dhuha`)).data
  // Still one, so neither of the two failed taps has left a record. The activity is asked for by
  // its full name here and by a short code when tapping.
  expect((await read('terminal-feed')).summary).toMatchObject({ siswa_hadir: 1, total_hadir: 1 })
  const classes = (await read('laporan-kelas')) as { kelas_id: string }[]
  expect(classes.find(({ kelas_id }) => kelas_id === 'xi-pplg-1')).toMatchObject({ rekap: { hadir: 1 } })
  // Today's tap alone would give a single point, so the trend has to include earlier meetings.
  expect((await read('stats')).trend.length).toBeGreaterThan(7)
})

test('the end of the queue belongs to the ceremony that has just ended, not to the afternoon’s roll call', async () => {
  // A Monday, five minutes after the ceremony's end at 07:00 as set below. Only `Date` is faked,
  // so real timers go on running for whatever is awaited. The offset in the text makes the moment
  // independent of the machine's time zone.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-05T07:05:00+07:00') })
  onTestFinished(() => void vi.useRealTimers())
  const { ask, records } = openTrial()
  // The requests are awaited one after the other, so both schedules stand before the first tap.
  for (const [id, waktu_mulai, waktu_selesai] of [
    ['ketarunaan', '06:30', '07:00'],
    ['apel-sore', '15:20', '15:50'],
  ])
    await ask('kesiswaan', 'PUT', `kesiswaan/jadwal-kegiatan/${id}`, { hari: ['SENIN'], waktu_mulai, waktu_selesai })
  const { nis } = records.find('academic/siswa', { kelas_id: 'x-akl-1', status: 'AKTIF' })[0]!
  // The terminal may stand open since the morning.
  const tap = { rfid_token: nis, jenis_kegiatan: 'KETARUNAAN', jadwal_kegiatan_id: 'ketarunaan' }
  // At 07:05 the ceremony is over and the roll call is eight hours away, so the tap counts as late
  // for the ceremony.
  await ask('kesiswaan', 'POST', `${path}/tap-rfid`, tap)
  vi.setSystemTime(new Date('2026-10-05T15:10:00+07:00'))
  // The same request at 15:10, ten minutes before the roll call. It still names the morning's
  // schedule, yet has to be recorded for 'apel-sore', and as on time.
  await ask('kesiswaan', 'POST', `${path}/tap-rfid`, tap)
  expect(records.find('attendance/absen-kegiatan').map(({ sesi_id, status }) => [sesi_id, status])).toEqual([
    ['ketarunaan@2026-10-05', 'TERLAMBAT'],
    ['apel-sore@2026-10-05', 'HADIR'],
  ])
})

test('a teacher’s mark opens the lesson that he has to give once, and "IZIN" opens none', async () => {
  const { ask, records } = openTrial()
  const schedule = records.get('kesiswaan/jadwal-kegiatan', 'dhuha')!
  // With all classes addressed, the companions include teachers whose lesson is still waiting. The
  // test needs two of them.
  records.put('kesiswaan/jadwal-kegiatan', { ...schedule, target_semua_kelas: true })
  const { data } = await ask('kesiswaan', 'GET', `${path}/pendamping?jenis_kegiatan=DUHA`)
  const waiting = (data as Record<string, string>[]).filter(({ kbm_status }) => kbm_status === 'TERJADWAL')
  const [one, other] = waiting.map(({ guru_id }) => guru_id!)
  const mark = async (guru_id: string, status = 'HADIR') =>
    (await ask('kesiswaan', 'POST', `${path}/tap`, { guru_id, status, jenis_kegiatan: 'DUHA' })).synced_kbm
  // The order matters: 'IZIN' opens nothing and does not stand in the way of the 'HADIR' that
  // follows, which opens the lesson. The third mark finds it open already.
  expect([await mark(one!, 'IZIN'), await mark(one!), await mark(one!)]).toEqual([false, true, false])

  // The principal has no lessons of his own.
  const day = { tanggal_mulai: today(), tanggal_selesai: today() }
  // An approved leave for today alone, made from a seeded one so that the remaining fields are
  // filled.
  const leave = { ...records.find('piket/guru-izin')[0]!, ...day, id: 'sakit', guru_id: other!, status: 'DISETUJUI' }
  records.put('piket/guru-izin', { ...leave, guru_inval_id: 'guru-kepsek' })
  // The teacher on leave opens no lesson by his mark. The lesson falls to his substitute, whose
  // own mark opens it.
  expect([await mark(other!), await mark('guru-kepsek')]).toEqual([false, true])
})

test('a club’s terminal takes its members, also from classes that the practice does not name', async () => {
  const { ask, records } = openTrial()
  const days = ['SENIN', 'SELASA', 'RABU', 'KAMIS', 'JUMAT', 'SABTU', 'MINGGU']
  const practice = records.get('kesiswaan/jadwal-kegiatan', 'latihan-futsal')!
  // Every weekday from 00:00 to 23:59, because this test leaves the clock alone and the practice
  // has to be running whenever it is started.
  const always = { hari: days, waktu_mulai: '00:00', waktu_selesai: '23:59', target_kelas_ids: ['x-akl-1'] }
  records.put('kesiswaan/jadwal-kegiatan', { ...practice, ...always })
  const members = records.find('attendance/anggota-kegiatan-eskul', { jenis_kegiatan_id: 'kegiatan-7' })
  const isMember = (id: string) => members.some(({ siswa_id }) => siswa_id === id)
  // Someone from the one class that the practice names, but who is not a member. His refusal shows
  // that membership decides, not the class.
  const outsider = records
    .find('academic/siswa', { kelas_id: 'x-akl-1', status: 'AKTIF' })
    .find(({ id }) => !isMember(id))
  const tap = async (rfid_token: string) =>
    (
      await ask('kesiswaan', 'POST', `${path}/tap-rfid`, {
        rfid_token,
        jenis_kegiatan: 'ESKUL',
        jadwal_kegiatan_id: practice.id,
      })
    ).success
  // A student's id serves as the card here, where other tests send his number.
  expect([await tap(members[0]!.siswa_id), await tap(outsider!.id)]).toEqual([true, false])
  const report = await ask(
    'guru',
    'GET',
    `${path}/laporan-kelas?jadwal_kegiatan_id=${practice.id}&jenis_kegiatan=ESKUL`,
  )
  // The report has one entry for each class, and the members come from several, so the sums run
  // over all entries.
  const sum = (of: 'hadir' | 'total') =>
    report.data.reduce((all: number, { rekap }: { rekap: Record<typeof of, number> }) => all + rekap[of], 0)
  // One present out of all members: the refused student appears in neither number.
  expect([sum('hadir'), sum('total')]).toEqual([1, members.length])

  // He finds it in his day.
  const { siswa_id } = (await ask('siswa', 'GET', 'auth/me')).data
  // Makes the signed-in student a member, so that his tap is accepted and his own day can be asked
  // for.
  records.put('attendance/anggota-kegiatan-eskul', { id: 'own', siswa_id, jenis_kegiatan_id: 'kegiatan-7' })
  expect(await tap(siswa_id)).toBe(true)
  const { rincian } = (await ask('siswa', 'GET', 'attendance/me')).data
  expect(rincian).toContainEqual(expect.objectContaining({ jenis_kegiatan: 'Futsal' }))
})

test('a programme that is between its meetings names its present schedule, not last year’s', async () => {
  // A Wednesday. Neither the old schedule's Tuesday nor the new one's Friday is today, so the
  // programme is between its meetings.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-22T12:00:00+07:00') })
  onTestFinished(() => void vi.useRealTimers())
  const { ask, records } = openTrial()
  const activities = 'kesiswaan/jadwal-kegiatan'
  // Ended on 2026-06-20, a month before the day of the test.
  const old = { ...records.get(activities, 'dhuha')!, waktu_mulai: '10:30', berlaku_sampai: '2026-06-20' }
  records.put(activities, { ...old, hari: ['SELASA'] })
  const guard = async () => (await ask('kesiswaan', 'GET', `${path}/guard-status?jenis_kegiatan=DUHA`)).data
  // With nothing but the expired schedule, the programme is not active.
  expect(await guard()).toMatchObject({ is_active: false })
  // The old schedule stays in the store beside the new one, which has no end, so the answer has to
  // choose between them.
  records.put(activities, { ...old, id: 'baru', hari: ['JUMAT'], berlaku_sampai: null })
  expect(await guard()).toMatchObject({ is_active: true, jadwal_kegiatan_id: 'baru', hari_aktif: ['JUMAT'] })
})

test('of two grades that drill at once, each taps for its own schedule, before whichever terminal', async () => {
  // A Saturday, ten minutes into the drill that both schedules set from 07:00 to 09:00.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-10T07:10:00+07:00') })
  onTestFinished(() => void vi.useRealTimers())
  const { ask, records } = openTrial()
  // Hides the `path` of the whole file, which is why the address for the tap is written out below.
  const path = 'kesiswaan/jadwal-kegiatan'
  const drill = { hari: ['SABTU'], waktu_mulai: '07:00', waktu_selesai: '09:00' }
  for (const [id, kelas] of Object.entries({ ketarunaan: 'x-akl-1', 'apel-sore': 'xi-akl-1' }))
    await ask('kesiswaan', 'PUT', `${path}/${id}`, { ...drill, target_kelas_ids: [kelas] })
  // The third class belongs to neither schedule. All three taps name 'ketarunaan', as if made at
  // the same terminal.
  for (const kelas_id of ['x-akl-1', 'xi-akl-1', 'xii-akl-1']) {
    const { nis } = records.find('academic/siswa', { kelas_id, status: 'AKTIF' })[0]!
    const tap = { rfid_token: nis, jenis_kegiatan: 'KETARUNAAN', jadwal_kegiatan_id: 'ketarunaan' }
    await ask('kesiswaan', 'POST', 'attendance/unified-kegiatan/tap-rfid', tap)
  }
  // Two records for three taps: the second student is recorded for the schedule of his own class,
  // and the third not at all.
  expect(records.find('attendance/absen-kegiatan').map(({ sesi_id }) => sesi_id)).toEqual([
    'ketarunaan@2026-10-10',
    'apel-sore@2026-10-10',
  ])
})

test('whoever came to the ceremony is not late for his first lesson, but for the next one', async () => {
  // A Monday, one minute past seven, when the teacher is marked present at the ceremony.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-05T07:01:00+07:00') })
  onTestFinished(() => void vi.useRealTimers())
  const { ask } = openTrial()
  const mark = { guru_id: 'guru-guru', status: 'HADIR', jadwal_kegiatan_id: 'upacara', jenis_kegiatan: 'UPACARA' }
  // The mark opens no lesson by itself, so the sessions opened below are the teacher's own doing.
  expect((await ask('kesiswaan', 'POST', `${path}/tap`, mark)).synced_kbm).toBe(false)
  const sessions = 'attendance/sesi-absensi'
  // Sets the clock to the given minute and then opens the lesson, so the two calls below have to
  // run in order of time.
  const open = async (kelas_id: string, slot: number, now: string) => {
    vi.setSystemTime(new Date(`2026-10-05T${now}:00+07:00`))
    const lesson = { jadwal_kbm_id: `jadwal-${kelas_id}-1-${slot}`, kelas_id, jenis_kegiatan: 'KBM' }
    const times = { tanggal: '2026-10-05', waktu_mulai: `2026-10-05T${now}:00` }
    return (await ask('guru', 'POST', sessions, { ...lesson, ...times })).data.guru_status
  }
  // The first lesson, opened at 07:20, counts as on time because of the ceremony. The third,
  // opened at 08:50, is late, as the excuse does not reach that far.
  expect([await open('x-mplb-1', 1, '07:20'), await open('x-kul-1', 3, '08:50')]).toEqual(['HADIR', 'TERLAMBAT'])
})

test('where teachers need no terminal, whoever is expected has a card for it, which his selfie settles', async () => {
  // The trial is opened on the Sunday, before the clock moves on to Monday's ceremony.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-04T10:00:00+07:00') })
  onTestFinished(() => void vi.useRealTimers())
  const { ask } = openTrial()
  const clock = (time: string) => vi.setSystemTime(new Date(`2026-10-05T${time}:00+07:00`))
  clock('06:00')
  // Reads the teacher's day afresh and keeps the cards that ask for a selfie, each as its schedule
  // and status.
  const cards = async () => {
    const day = 'attendance/sesi-absensi?tanggal=2026-10-05&guru_id=guru-walikelas&include_scheduled=true'
    const { data } = await ask('walikelas', 'GET', day)
    return (data as Record<string, unknown>[])
      .filter((one) => one.is_guru_kegiatan_selfie_card)
      .map(({ jadwal_kegiatan_id, guru_status }) => [jadwal_kegiatan_id, guru_status])
  }
  // Nothing yet, as teachers still have to use the terminal. The card appears once the rule below
  // lifts that duty.
  expect(await cards()).toEqual([])
  const rule = { wajib_tap_terminal_guru: false }
  await ask('kesiswaan', 'PUT', 'kesiswaan/jadwal-kegiatan/policy/upacara-bendera', rule)
  expect(await cards()).toEqual([['upacara', 'BELUM_TAP']])
  const show = async () => {
    const photo = {
      jadwal_kegiatan_id: 'upacara',
      jenis_kegiatan: 'UPACARA',
      foto_bukti: 'data:image/jpeg;base64,/9j/4AAQ',
    }
    return (await ask('walikelas', 'POST', `${path}/selfie-guru`, photo)).success
  }
  // At 06:00 it is too early for the photo; the same request is accepted at 06:20.
  expect(await show()).toBe(false)
  clock('06:20')
  expect(await show()).toBe(true)
  // The card does not vanish once it is settled but changes from 'BELUM_TAP' to 'HADIR'.
  expect(await cards()).toEqual([['upacara', 'HADIR']])
})
