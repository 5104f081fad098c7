/*
 * Puts requests to a trial school under several accounts and checks that what was held in the past
 * stays as it was when activities, rules, classes, posts or the school year change afterwards.
 * Each test opens its own trial, either directly or through `held`, which adds a meeting of a week
 * ago. Rows of past days are often written straight into the records, and the answers are then
 * read through the same requests as the app's. A meeting's id is its activity and date joined by
 * `@`. Tests that depend on certain dates set the clock before they open the trial.
 */
import { expect, onTestFinished, test, vi } from 'vitest'

import { activeSemester } from '../academic/periods.ts'
import { schoolDays } from '../attendance/schoolDays.ts'
import { addDays, today, weekdayOf } from '../engine/clock.ts'
import { openTrial } from '../engine/trial.ts'
import { holdersThen } from './meetings.ts'

const activities = 'kesiswaan/jadwal-kegiatan'
/**
 * Exactly one week back has today's weekday, so an activity planned for it falls on today as well,
 * and `addDays(day, 7)` is today.
 */
const day = addDays(today(), -7)

/** An activity of one class, at which all but the first student were a week ago. */
async function held() {
  const trial = openTrial()
  const { ask, records } = trial
  // The activity has to be in force well before the meeting, hence the start 90 days ago; created
  // with a start of today, it could not have been held last week.
  const { data } = await ask('kesiswaan', 'POST', activities, {
    nama: 'Apel Kebangsaan',
    jenis_kegiatan: 'APEL',
    hari: [weekdayOf(day)],
    waktu_mulai: '07:00',
    waktu_selesai: '08:00',
    target_semua_kelas: false,
    target_kelas_ids: ['x-akl-1'],
    berlaku_mulai: addDays(today(), -90),
    termasuk_siklus_ketarunaan: true,
  })
  // The first student is set apart and gets no row at all. The statistics have to work out from
  // that gap that he was absent.
  const [first, ...others] = records.find('academic/siswa', { kelas_id: 'x-akl-1', status: 'AKTIF' })
  const sesi_id = `${data.id}@${day}`
  // Written directly because the meeting is over, with a tap one minute after the start.
  for (const { id: orang_id } of others)
    records.put('attendance/absen-kegiatan', {
      id: `${sesi_id}/${orang_id}`,
      sesi_id,
      orang_id,
      tipe: 'SISWA',
      status: 'HADIR',
      waktu_tap: `${day}T07:01:00`,
    })
  // Asks anew at each call, so a test can compare the answers before and after a change.
  const statsOf = async (id: string) =>
    (await ask('kesiswaan', 'GET', `attendance/unified-kegiatan/stats?jadwal_kegiatan_id=${id}`)).data
  return { ...trial, id: data.id as string, first: first!, statsOf }
}

test('what was held stays in the statistics when the activity moves, changes its classes, ends or is to be deleted', async () => {
  const { ask, records, id, statsOf } = await held()
  // The new activity and the drill that the trial school brings along go through the same changes.
  for (const one of [id, 'ketarunaan']) {
    const { ringkasan_periode: before, trend } = await statsOf(one)
    // Guards the comparisons below, which two empty statistics would pass as well.
    expect(before.total_sesi).toBeGreaterThan(0)
    // The changes are made one after another to the same activity and are not taken back, so the
    // last comparison covers all three together.
    for (const change of [
      { hari: [weekdayOf(addDays(day, 1))], waktu_mulai: '09:00' },
      { target_kelas_ids: ['x-akl-2'] },
      { aktif: false },
    ]) {
      expect((await ask('kesiswaan', 'PUT', `${activities}/${one}`, change)).status).toBe(200)
      const now = await statsOf(one)
      expect([now.ringkasan_periode, now.trend]).toEqual([before, trend])
    }
    // An activity with meetings behind it can be ended but not deleted: the request is refused and
    // the row is still there.
    expect((await ask('kesiswaan', 'DELETE', `${activities}/${one}`)).status).toBe(409)
    expect(records.get(activities, one)).toBeTruthy()
  }
})

test('the report of a day has what was held then, also on another weekday than usual', async () => {
  // Only `Date` is faked, so real timers keep running and the requests can finish. 5 October 2026
  // is a Monday, while the drill is usually on a Thursday.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-05T08:00:00+07:00') })
  // Registered at once, so the real clock comes back even if an expectation fails.
  onTestFinished(() => void vi.useRealTimers())
  const { ask, records } = openTrial()
  const [{ id: rfid_token } = { id: '' }] = records.find('academic/siswa', { kelas_id: 'x-akl-1', status: 'AKTIF' })
  await ask('kesiswaan', 'POST', 'attendance/unified-kegiatan/tap-rfid', { rfid_token, jenis_kegiatan: 'KETARUNAAN' })
  // The report is asked for on the day after, when the Monday is past.
  vi.setSystemTime('2026-10-06T08:00:00+07:00')
  const report = async (query: string) =>
    (await ask('kesiswaan', 'GET', `attendance/unified-kegiatan/laporan-kelas?jenis_kegiatan=Ketarunaan&${query}`)).data
  expect((await report('tanggal=2026-10-05'))[0].rekap.hadir).toBeGreaterThan(0)
  // A day on which nothing was held gives an empty list, not classes with zeros.
  expect(await report('tanggal=2026-10-04')).toEqual([])
  // A roll call that was not held then is not shown with the drill's attendance.
  expect(await report('tanggal=2026-10-05&jadwal_kegiatan_id=apel-sore')).toEqual([])

  // From January both December dates are in the past, so the empty answer for the 24th is due to
  // the holidays and not to a day still to come.
  vi.setSystemTime('2027-01-05T08:00:00+07:00')
  // Two Thursdays, of which one lies in the holidays.
  expect([await report('tanggal=2026-12-17'), await report('tanggal=2026-12-24')]).toMatchObject([{ length: 4 }, []])
})

test('whom a new rule obliges to attend has not missed the meetings before', async () => {
  const { ask, id } = await held()
  const report = `attendance/unified-kegiatan/laporan-tim?jadwal_kegiatan_id=${id}&tanggal=`
  const teamOn = async (date: string) => (await ask('kesiswaan', 'GET', report + date)).data.length as number
  // Taken before the rule exists, as the size the past team must keep.
  const before = await teamOn(day)
  const rule = { wajib_tap_terminal_guru: true, wajib_guru_beririsan: true, wajib_position_ids: ['KAPROG'] }
  // The rule is addressed by the activity's name in lower case with hyphens, not by its id.
  await ask('kesiswaan', 'PUT', 'kesiswaan/jadwal-kegiatan/policy/apel-kebangsaan', rule)
  expect(await teamOn(day)).toBe(before)
  // This date is today, where the new rule does count. Without this line the test would also pass
  // if the rule had no effect whatever.
  expect(await teamOn(addDays(day, 7))).toBeGreaterThan(before)
})

test('whoever changes class leaves its meetings as they were, and missed none of the new class', async () => {
  const { ask, records, id, first, statsOf } = await held()
  const before = await statsOf(id)
  // The two students swap classes: the absent one leaves the class that met, and this one joins it
  // without having been expected at its meeting.
  const newcomer = records.find('academic/siswa', { kelas_id: 'x-akl-2', status: 'AKTIF' })[0]!
  const move = (siswa_id: string, kelas_id: string) => ask('admin', 'PUT', `academic/siswa/${siswa_id}`, { kelas_id })
  expect([(await move(first.id, 'x-akl-2')).status, (await move(newcomer.id, 'x-akl-1')).status]).toEqual([200, 200])
  // The one ALPA has to stay with the old class although the student is now in another, and the
  // newcomer must not add a second.
  expect((await statsOf(id)).status_breakdown).toEqual(before.status_breakdown)

  const semester_id = activeSemester(records)!.id
  const path = `kesiswaan/program-ketarunaan/presensi-sync?kelas_id=x-akl-1&semester_id=${semester_id}`
  const { rekap } = (await ask('kesiswaan', 'GET', path)).data
  const others = Object.values(rekap as Record<string, { total_sesi_disiplin: number }>)
  // Makes sure the class is really in the summary before one of its rows serves as the measure.
  expect(others.length).toBeGreaterThan(20)
  // No row for the newcomer is as good as a low total, so a missing one counts as 0.
  expect(rekap[newcomer.id]?.total_sesi_disiplin ?? 0).toBeLessThan(others[1]!.total_sesi_disiplin)
})

test('who was excused that day is not absent without leave', async () => {
  const { records, id, first, statsOf } = await held()
  const breakdown = async () => (await statsOf(id)).status_breakdown
  // The starting point: the student without a row is the one ALPA.
  expect(await breakdown()).toMatchObject({ ALPA: 1, SAKIT: 0 })
  // A permit of the duty desk, copied from an existing one. He was out from 06:50 to 06:55, before
  // the meeting began at 07:00, and it still turns his ALPA into IZIN.
  records.put('kesiswaan/piket', {
    ...records.find('kesiswaan/piket', { tipe_izin: 'PULANG_AWAL' })[0]!,
    id: 'pulang',
    siswa_id: first.id,
    tanggal: day,
    status: 'KEMBALI',
    jam_keluar: `${day}T06:50:00+07:00`,
    jam_kembali: `${day}T06:55:00+07:00`,
  })
  expect(await breakdown()).toMatchObject({ ALPA: 0, IZIN: 1 })
  // The permit stays in the records, so this also shows that an approved sick letter goes before
  // it. The cast at the end switches off the type check for this row, so a wrong field would not
  // be noticed here.
  records.put('kurikulum/wali-kelas/permohonan-izin', {
    id: 'surat',
    siswa_id: first.id,
    kelas_id: 'x-akl-1',
    tipe_izin: 'SAKIT',
    tanggal_mulai: day,
    tanggal_selesai: day,
    alasan: 'Demam',
    status: 'DISETUJUI',
    created_at: day,
  } as never)
  expect(await breakdown()).toMatchObject({ ALPA: 0, SAKIT: 1 })
})

test('a teacher whose leave is for the hours of an activity has not missed it', async () => {
  const { ask, records, id } = await held()
  const report = `attendance/unified-kegiatan/laporan-tim?jadwal_kegiatan_id=${id}&tanggal=${day}`
  const team = async () => (await ask('kesiswaan', 'GET', report)).data as { guru_id: string; status: string }[]
  // Needs somebody who was expected and has not tapped; the test fails here if the team has nobody
  // like that.
  const { guru_id } = (await team()).find(({ status }) => status === 'BELUM_TAP')!
  const [usual] = records.find('piket/guru-izin', { status: 'DISETUJUI' })
  // The leave from 06:30 to 08:00 encloses the activity from 07:00 to 08:00, though it is not for
  // the whole day.
  const hours = { tanggal_mulai: day, tanggal_selesai: day, jam_mulai: '06:30', jam_selesai: '08:00' }
  // An approved leave serves as the pattern. The new id, teacher and hours come after it, so they
  // replace the copied ones.
  records.put('piket/guru-izin', { ...usual!, id: 'pagi', guru_id, ...hours })
  expect((await team()).find((one) => one.guru_id === guru_id)?.status).toBe('IZIN')
})

test('the companions of a meeting are those of its school year', async () => {
  const { ask, records, id, statsOf } = await held()
  const [post] = records.find('academic/struktur-organisasi', { kelas_id: 'x-akl-1', kode: 'WALIKELAS' })
  // The homeroom teacher of the class at present, who is given a tap at the meeting below.
  const orang_id = String(records.find('academic/struktur-anggota', { struktur_id: post!.id })[0]!.guru_id)
  const sesi_id = `${id}@${day}`
  records.put('attendance/absen-kegiatan', {
    id: `${sesi_id}/${orang_id}`,
    sesi_id,
    orang_id,
    tipe: 'GURU',
    status: 'HADIR',
    waktu_tap: `${day}T07:01:00`,
  })
  // A coach whom no rule names has come, too: he stands on the sheet, and leaves the share of those who must.
  records.put('attendance/absen-kegiatan', {
    id: `${sesi_id}/guru-082`,
    sesi_id,
    orang_id: 'guru-082',
    tipe: 'GURU',
    status: 'HADIR',
    waktu_tap: `${day}T07:02:00`,
  })
  // Asked by the meeting's id, so neither an activity nor a date is needed.
  const sheet = await ask('kesiswaan', 'GET', `attendance/unified-kegiatan/laporan-tim?sesi_id=${sesi_id}`)
  expect(sheet.data.at(-1)).toMatchObject({ guru_id: 'guru-082', status: 'HADIR', waktu_tap: '07:02' })
  const { latest } = await statsOf(id)
  // Two teachers have tapped, but the coach is left out, so the figure stands at 1 through the
  // homeroom teacher.
  expect(latest.hadir_pendamping).toBe(1)

  // Whoever leads the class from today was not expected a week ago.
  const unit = `academic/struktur-organisasi/${post!.id}/guru`
  expect((await ask('admin', 'POST', unit, { guru_id: 'guru-070', is_leader: true })).status).toBe(200)
  expect((await statsOf(id)).latest.hadir_pendamping).toBe(1)
  // The class report has to find the homeroom teacher of that day as well: the new leader has no
  // tap there, so HADIR can only come from the former one.
  const [report] = (await ask('kesiswaan', 'GET', `attendance/unified-kegiatan/laporan-kelas?sesi_id=${sesi_id}`)).data
  expect(report.wali_kelas.status).toBe('HADIR')

  // Now the whole school year changes: a new year, a semester in it that starts today, and another
  // homeroom teacher for the class. Activating the semester comes last, when the new year already
  // has its homeroom teacher.
  const year = (await ask('admin', 'POST', 'academic/tahun-pelajaran', { tahun: '2027/2028' })).data
  const semester = { nama_semester: 'Ganjil', tahun_pelajaran_id: year.id, tanggal_mulai: today() }
  const { data } = await ask('admin', 'POST', 'academic/semester', semester)
  await ask('admin', 'POST', 'kurikulum/wali-kelas/struktur/assign', {
    guru_id: 'guru-010',
    kelas_id: 'x-akl-1',
    tahun_pelajaran_id: year.id,
  })
  expect((await ask('admin', 'PUT', `academic/semester/${data.id}/activate`)).status).toBe(200)
  expect((await statsOf(id)).latest).toEqual(latest)
})

test('what is entered of an activity afterwards is its attendance, and leaves the day and the lessons as they were', async () => {
  const { ask, records } = openTrial()
  const isSchoolDay = schoolDays(records)
  // The last 60 days, yesterday first, so the search below finds the latest Thursday that was a
  // school day.
  const past = Array.from({ length: 60 }, (_, n) => addDays(today(), -1 - n))
  const tanggal = past.find((one) => weekdayOf(one) === 'KAMIS' && isSchoolDay(one))!
  const kelasId = 'x-tkro-1'
  const reported = async () => {
    const path = `attendance/unified-kegiatan/laporan-kelas?jenis_kegiatan=KETARUNAAN&tanggal=${tanggal}`
    const { data } = await ask('kesiswaan', 'GET', path)
    return data.find(({ kelas_id }: { kelas_id: string }) => kelas_id === kelasId).siswa as Record<string, string>[]
  }
  // The student's own row for that day out of his month; the first seven characters of the date
  // are the month.
  const tracked = async (id: string) => {
    const { data } = await ask('kesiswaan', 'GET', `attendance/rekap/siswa/${id}/tracking?bulan=${tanggal.slice(0, 7)}`)
    return data.matrix.records.find(({ date }: { date: string }) => date === tanggal)
  }
  // Somebody who was present, so that the change to IZIN can be seen.
  const { nis } = (await reported()).find(({ status }) => status === 'HADIR')!
  const [siswa] = records.find('academic/siswa', { nis: nis! })
  const before = await tracked(siswa!.id)
  // Both the day and the activity start as HADIR; only the second may change.
  expect([before.status, before.pembiasaan.status]).toEqual(['HADIR', 'HADIR'])

  const students = [{ studentId: siswa!.id, statusMap: { [tanggal]: 'IZIN' } }]
  const body = { kelasId, jenisKegiatan: 'KETARUNAAN', dateList: [tanggal], students }
  expect((await ask('kesiswaan', 'POST', 'attendance/backfill/execute', body)).status).toBe(200)
  expect((await reported()).find((row) => row.nis === nis)).toMatchObject({ status: 'IZIN' })
  // With the activity ended, the student's month must still show its name and the entry.
  await ask('kesiswaan', 'PUT', `${activities}/ketarunaan`, { aktif: false })
  const pembiasaan = { status: 'IZIN', nama: 'Latihan Ketarunaan' }
  // Everything but the activity is compared with the answer from before, so a change to the day's
  // status or the lessons would fail here.
  expect(await tracked(siswa!.id)).toEqual({ ...before, pembiasaan })
})

test('a drill without a terminal counts once it is entered, for the classes whose attendance is known', async () => {
  // A Thursday; the Saturday used below, 10 October, is five days back.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-15T12:00:00+07:00') })
  onTestFinished(() => void vi.useRealTimers())
  const { ask, records } = openTrial()
  // Ended so that the afternoon roll call adds no days of its own to the statistics.
  await ask('kesiswaan', 'PUT', `${activities}/apel-sore`, { aktif: false })
  records.put(activities, { ...records.get(activities, 'ketarunaan')!, hari: ['SABTU'], waktu_mulai: '07:00' })
  // The first student has index 0 and so gets ALPA, the others HADIR.
  const students = records
    .find('academic/siswa', { kelas_id: 'x-akl-1', status: 'AKTIF' })
    .map(({ id }, n) => ({ studentId: id, statusMap: { '2026-10-10': n ? 'HADIR' : 'ALPA' } }))
  // The morning's ceremony keeps its own entries.
  for (const jenisKegiatan of ['Upacara Bendera', 'KETARUNAAN']) {
    const body = { kelasId: 'x-akl-1', jenisKegiatan, dateList: ['2026-10-10'], students }
    await ask('kesiswaan', 'POST', 'attendance/backfill/execute', body)
    // Checked after both rounds: the second round enters the drill for the same students and date,
    // and must not replace the ceremony's rows.
    expect(records.find('attendance/backfill', { jenis_kegiatan: 'Upacara Bendera' })).toHaveLength(students.length)
  }
  const { trend } = (await ask('kesiswaan', 'GET', 'attendance/unified-kegiatan/stats?mode_agenda=KETARUNAAN')).data
  const attended = { hadir_siswa: students.length - 1, total_siswa: students.length }
  // Exactly one day is expected, and its total is the size of this one class. The classes for
  // which nothing was entered do not count as absent.
  expect(trend).toMatchObject([{ tanggal: '2026-10-10', ...attended }])
  await ask('kesiswaan', 'PUT', `${activities}/upacara`, { nama: 'Upacara Pagi' })
  // The entries carry the activity's name, so a new name has to be carried over to them or they
  // would be lost to it.
  expect(records.find('attendance/backfill', { jenis_kegiatan: 'Upacara Pagi' })).toHaveLength(students.length)
})

test('an activity with other times on another day is one, and the ceremonies of the cadets are taken with their drills', async () => {
  const { ask, records, id } = await held()
  // Five days ago, which is two days after `day` and on another weekday than today.
  const other = addDays(today(), -5)
  // Copied before the request below, with the flag already off, so that the twin and the original
  // agree in it.
  const rest = { ...records.get(activities, id)!, termasuk_siklus_ketarunaan: false }
  const twin = { hari: [weekdayOf(other)], waktu_mulai: '09:00', waktu_selesai: '10:00' }
  await ask('kesiswaan', 'PUT', `${activities}/${id}`, { termasuk_siklus_ketarunaan: false })
  // The same name and classes under another id, with its own weekday and times. That makes it a
  // second row of the same activity.
  records.put(activities, { ...rest, ...twin, id: 'twin' })
  records.put('attendance/absen-kegiatan', {
    ...records.find('attendance/absen-kegiatan')[0]!,
    id: 'tap',
    sesi_id: `twin@${other}`,
  })
  const base = 'attendance/unified-kegiatan'
  const read = async (path: string) => (await ask('kesiswaan', 'GET', `${base}/${path}`)).data
  const { trend } = await read(`stats?jenis_kegiatan=APEL&jadwal_kegiatan_id=${id}`)
  // Asked for the first id only, the trend has the twin's day too, in order of date.
  expect(trend.map(({ tanggal }: { tanggal: string }) => tanggal)).toEqual([day, other])
  expect(await read(`laporan-kelas?jenis_kegiatan=APEL&jadwal_kegiatan_id=${id}&tanggal=${other}`)).toHaveLength(1)

  // The drill is moved off today and the roll call ended, so the ceremony below is the only one of
  // the cadets' activities in this test set for today.
  await ask('kesiswaan', 'PUT', `${activities}/ketarunaan`, { hari: [weekdayOf(other)], waktu_mulai: '15:00' })
  await ask('kesiswaan', 'PUT', `${activities}/apel-sore`, { aktif: false })
  // Open from 00:00 to 23:59, so the tap falls within it at whatever hour the test runs.
  const ceremony = { hari: [weekdayOf(today())], waktu_mulai: '00:00', waktu_selesai: '23:59' }
  records.put(activities, { ...rest, ...ceremony, id: 'ceremony', nama: 'Upacara', termasuk_siklus_ketarunaan: true })
  const { nis } = records.find('academic/siswa', { kelas_id: 'x-akl-1', status: 'AKTIF' })[0]!
  const tap = { rfid_token: nis, jadwal_kegiatan_id: 'ketarunaan', jenis_kegiatan: 'KETARUNAAN' }
  await ask('kesiswaan', 'POST', `${base}/tap-rfid`, tap)
  // The tap named the drill, yet it is filed under the ceremony's meeting of today.
  expect(records.find('attendance/absen-kegiatan', { sesi_id: `ceremony@${today()}` })).toHaveLength(1)
})

test('grades that pray on different days are one programme, whichever is on today', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-29T09:00:00+07:00') })
  onTestFinished(() => void vi.useRealTimers())
  const { ask, records } = openTrial()
  // The trial school's own activity would otherwise answer beside the two made here.
  records.remove(activities, 'dhuha')
  const base = 'attendance/unified-kegiatan'
  const dhuha = { jenis_kegiatan: 'DUHA', waktu_mulai: '10:00', waktu_selesai: '10:15', berlaku_mulai: '2026-10-01' }
  const ids: string[] = []
  for (const [n, kelas] of ['x-akl-1', 'xi-akl-1'].entries()) {
    // The first grade prays yesterday, a Wednesday, and the second the day before, a Tuesday.
    // Neither is on today, a Thursday.
    const own = { nama: `Dhuha ${n}`, hari: [weekdayOf(addDays(today(), -1 - n))], target_kelas_ids: [kelas] }
    ids.push((await ask('kesiswaan', 'POST', activities, { ...dhuha, ...own })).data.id)
  }
  // Names the activity of the first grade but the day of the second, so the right answer has to
  // come from the other activity.
  const asked = `jenis_kegiatan=Pembiasaan Dhuha&jadwal_kegiatan_id=${ids[0]}&tanggal=${addDays(today(), -2)}`
  const { data } = await ask('kesiswaan', 'GET', `${base}/laporan-kelas?${asked}`)
  expect(data.map(({ kelas_id }: { kelas_id: string }) => kelas_id)).toEqual(['xi-akl-1'])
})

test("a newcomer's month shows only the activities at which he was counted", async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-27T09:00:00+07:00') })
  onTestFinished(() => void vi.useRealTimers())
  const { ask, records } = openTrial()
  const student = { nama_siswa: 'Baru', nis: '777001', kelas_id: 'x-akl-1', jenis_kelamin: 'L' }
  // The date of entry is in July, although the student is only now put in the register, so that
  // date alone would not spare him the earlier activities.
  const { data } = await ask('tu', 'POST', 'academic/siswa', { ...student, tanggal_masuk: '2026-07-13' })
  const orang_id: string = data.id
  // He came through the gate on both days, so both are days he was at school.
  for (const tanggal of ['2026-10-21', '2026-10-22']) {
    const tap = { tanggal, arah: 'GERBANG_DATANG', device_id: '', status: 'HADIR', orang_id } as const
    records.put('attendance/gerbang', { ...tap, id: tanggal, waktu: `${tanggal}T06:20:00+07:00` })
  }
  // Only the 21st has a mark for him, and it is ALPA: being counted is what matters, not being
  // present.
  const sesi_id = 'tadarus@2026-10-21'
  const mark = { sesi_id, orang_id, tipe: 'SISWA', status: 'ALPA', waktu_tap: '2026-10-21T06:31:00' } as const
  records.put('attendance/absen-kegiatan', { ...mark, id: `${sesi_id}/${orang_id}` })
  const month = await ask('kesiswaan', 'GET', `attendance/rekap/siswa/${orang_id}/tracking?bulan=2026-10`)
  const days: { date: string; pembiasaan?: { status: string } }[] = month.data.matrix.records
  // Days without an activity drop out of the list, so a 22nd with one would show up here as a
  // second pair.
  expect(days.flatMap(({ date, pembiasaan }) => (pembiasaan ? [[date, pembiasaan.status]] : []))).toEqual([
    ['2026-10-21', 'ALPA'],
  ])
})

test('a new activity tells nothing of the time before it; whoever was not counted with the others has missed it', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-27T09:00:00+07:00') })
  onTestFinished(() => void vi.useRealTimers())
  const { ask, records } = openTrial()
  const [here, away] = records.find('academic/siswa', { kelas_id: 'x-akl-1', status: 'AKTIF' })
  // The start in July is long before the activity was created, so the Tuesday before lies within
  // its dates. The clock stands at 09:00 on a Tuesday, inside its hours.
  const times = { hari: ['SELASA'], waktu_mulai: '08:45', waktu_selesai: '09:30', berlaku_mulai: '2026-07-13' }
  await ask('kesiswaan', 'POST', activities, { nama: 'Literasi', ...times, target_semua_kelas: true })
  const tap = { rfid_token: here!.nis, jenis_kegiatan: 'LITERASI' }
  await ask('kesiswaan', 'POST', 'attendance/unified-kegiatan/tap-rfid', tap)
  // The day has to be over before a student without a tap counts as absent.
  vi.setSystemTime('2026-10-28T09:00:00+07:00')
  const seen = async (id: string) => {
    const path = `attendance/rekap/siswa/${id}/harian`
    const entries = async (date: string) => (await ask('kesiswaan', 'GET', `${path}?tanggal=${date}`)).data.rincian
    const all = [...(await entries('2026-10-20')), ...(await entries('2026-10-27'))]
    return all.flatMap(({ jenis_kegiatan, status }) => (jenis_kegiatan === 'Literasi' ? [status] : []))
  }
  // One entry each, for the 27th. The 20th gives none to either, as nobody was counted then, while
  // the tap of one student makes the other's absence known.
  expect([await seen(here!.id), await seen(away!.id)]).toEqual([['HADIR'], ['ALPA']])
})

test('an activity keeps its rule under another name, and when it has its old one again', async () => {
  const { ask } = openTrial()
  const path = 'kesiswaan/jadwal-kegiatan'
  const setRule = (id: string, code: string) =>
    ask('kesiswaan', 'PUT', `${path}/policy/${id}`, { wajib_position_ids: [code] })
  // Renames the activity first and then looks its rule up by the new name, so each call checks
  // that the rule has moved along.
  const ruleAs = async (nama: string) => {
    await ask('kesiswaan', 'PUT', `${path}/upacara`, { nama })
    const { policies } = (await ask('kesiswaan', 'GET', `${path}/policy-summary`)).data
    return policies.find((policy: { nama: string }) => policy.nama === nama).wajib_position_ids
  }
  await setRule('upacara-bendera', 'KESISWAAN')
  expect(await ruleAs('Upacara Senin')).toEqual(['KESISWAAN'])
  // Set under the second name, and it has to be what the old name shows again. The rule first
  // given under that name must not come back.
  await setRule('upacara-senin', 'HUBIN')
  expect(await ruleAs('Upacara Bendera')).toEqual(['HUBIN'])
})

test('a post that changes hands leaves the days before to whoever held it then', async () => {
  // 03:00 UTC is 10:00 in the morning at UTC+7, so both clocks agree on the date.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-14T03:00:00Z') })
  onTestFinished(() => void vi.useRealTimers())
  const { ask, records } = openTrial()
  const coach = records
    .find('academic/struktur-anggota')
    .find(({ struktur_id }) => String(struktur_id).startsWith('pembina-'))!
  // Three kinds of post, each read for a week before the changes. The names are sorted, so that a
  // different order is not taken for a different holder.
  const heldThen = () =>
    ['kesiswaan', coach.struktur_id, 'ketua_pembina_taruna'].map((unit) =>
      holdersThen(records, unit, '2026-10-07')
        .map(({ guru_id }) => String(guru_id))
        .sort(),
    )
  const before = heldThen()
  // Each of the three posts changes in its own way: one gets a new leader, one loses a member and
  // one is given out by the drill's committee.
  const successor = { guru_id: 'guru-070', is_leader: true }
  await ask('admin', 'POST', 'academic/struktur-organisasi/kesiswaan/guru', successor)
  await ask('admin', 'DELETE', `attendance/pembina-kegiatan-eskul/member/${coach.id}`)
  const part = { guru_id: 'guru-065', role_type: 'KORLAP' }
  await ask('admin', 'POST', 'kesiswaan/program-ketarunaan/kepanitiaan/assign', part)
  expect(heldThen()).toEqual(before)
  // Between two holders it is vacant.
  await ask('admin', 'DELETE', `academic/struktur-organisasi/kesiswaan/guru/${successor.guru_id}`)
  // Two weeks on, another teacher takes the post that was given up on the 14th.
  vi.setSystemTime('2026-10-28T03:00:00Z')
  await ask('admin', 'POST', 'academic/struktur-organisasi/kesiswaan/guru', { guru_id: 'guru-071', is_leader: true })
  const leads = (date: string) => holdersThen(records, 'kesiswaan', date).some(({ is_leader }) => is_leader)
  // On the 21st the former leader is gone and the next not yet there, so nobody leads; a holder
  // must not be carried back or forward into the gap.
  expect(['2026-10-21', '2026-10-28'].map(leads)).toEqual([false, true])
})
