/*
 * Records who attended an activity other than a lesson, and tells terminals and teachers what is
 * on today. Most requests first pass through `todays`, which turns the schedule or kind asked for
 * into a single meeting of the day. A posted code or operator's mark goes on through `running`,
 * which settles whether the caller may act there; a selfie may stand on a meeting made up for it.
 * Pupils then end in `tapCode` and teachers in `markTeacher`, which may also open lesson sessions,
 * and both write through `record`. A tap's id joins meeting and person, so one person has one row
 * per meeting and a later write replaces it.
 */
import { hasEnded } from '../../src/schedule/rules.ts'
import { schoolDays } from '../attendance/schoolDays.ts'
import { EARLY_MS, isPlanned, teacherOf } from '../attendance/sessionsOfDay.ts'
import { holdersOf, insiders, may, staff } from '../engine/access.ts'
import { action, forbidden, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { clockHere, momentOf, today, toMinutes, weekdayOf } from '../engine/clock.ts'
import type { Doc, Records, Row } from '../engine/store.ts'
import { keepPhoto } from '../platform/uploads.ts'
import { policyOf } from '../schedule/activities.ts'
import { classOf, dutyStaff } from './aboutStudents.ts'
import { clubNamed, membersOf } from './clubMembers.ts'
import {
  classesOf,
  companionsOf,
  isThere,
  meetingOf,
  overlappingLessons,
  schedulesOf,
  taps,
  type Meeting,
} from './meetings.ts'
import { seedProgrammes } from './programmes.ts'

const path = 'attendance/unified-kegiatan'
/**
 * Minutes after a meeting's start; the comparison in `tapCode` is strict, so the thirtieth minute
 * still counts as on time.
 */
const LATE_AFTER = 30

const programmeStaff = [
  'kesiswaan.manage',
  holdersOf('KETUA_PEMBINA_TARUNA', 'PEMBINA_TARUNA', 'KOORDINATOR_DHUHA', 'PEMBINA_ROHIS'),
  ...dutyStaff,
]
/**
 * Wider than `programmeStaff` by the club coaches. The route can only check this list, since the
 * kind of activity is not known until the meeting is found; `running` then applies the narrower
 * one.
 */
const operators = [...programmeStaff, holdersOf('PEMBINA_ESKUL')]

/**
 * Spread into the body of each post here, so that `todays` finds the same keys in a body as in a
 * query.
 */
const which = { sesi_id: is.id, jadwal_kegiatan_id: is.id, jenis_kegiatan: is.text }
/**
 * Cuts off the ten characters of the date and the separator behind them. What is left compares as
 * text with a meeting's `from` and `to`, as `guardStatus` does.
 */
const now = () => clockHere().slice(11)

/**
 * Of two meetings on one day, such as a ceremony and a roll call, the one that goes on, or the nearer: the last of the
 * morning's queue are not early for the afternoon's. Of several that go on, the one that is named.
 */
function todays(records: Records, asked: Record<string, unknown>, isWanted?: (meeting: Meeting) => boolean) {
  // A schedule without a meeting today yields an empty list here and so drops out.
  const meetings = schedulesOf(records, asked).flatMap((schedule) => meetingOf(schedule, today()) ?? [])
  const minute = toMinutes(now())
  // Minutes until the start, minutes since the end, or 0 while it goes on. For a meeting from
  // 07:00 to 08:00 that is 10 at 06:50, 0 at 07:30 and 15 at 08:15. Without an end the start is
  // taken for it, so such a meeting grows distant from its first minute.
  const away = ({ from, to }: Meeting) => Math.max(toMinutes(from) - minute, minute - toMinutes(to || from), 0)
  const [nearest] = meetings.map(away).sort((a, b) => a - b)
  // `isWanted` is asked only after the least distance has been settled. If none of the nearest
  // meetings is wanted the result is undefined; a farther one is not tried instead. A day without
  // meetings ends the same way, as `near` is then empty.
  const near = meetings.filter((one) => away(one) === nearest && isWanted?.(one) !== false)
  // The schedule named in the request merely breaks a tie among equally near meetings; it does not
  // pull in one that is farther away.
  return near.find(({ schedule }) => schedule.id === asked.jadwal_kegiatan_id) ?? near[0]
}

/** A club's coach takes attendance at clubs only: elsewhere he could mark a colleague present, and open his lesson. */
function running(call: CallWith<typeof which>) {
  // Both refusals come before anything is written, so callers may use the result without checking
  // it again.
  const meeting = todays(call.records, call.body)
  if (!meeting) throw new Refusal(422, 'Kegiatan ini tidak terjadwal hari ini.')
  if (meeting.schedule.jenis_kegiatan !== 'ESKUL' && !may(programmeStaff, call)) throw forbidden()
  return meeting
}

/**
 * Answers even when nothing is on today, so that a screen can still show the schedule's name, days
 * and hours. A meeting's own times take precedence over those of its schedule.
 */
function guardStatus({ records, query }: Call) {
  const meeting = todays(records, query)
  // Last year's schedules are still there, with their days and hours.
  const schedules = schedulesOf(records, query)
  // First the schedule of today's meeting, then one that has not ended, and at last the first of
  // those that have. In this last case the name is still shown, but `is_active` becomes false.
  const schedule = meeting?.schedule ?? schedules.find((one) => !hasEnded(one, today())) ?? schedules[0]
  const weekday = weekdayOf(today())
  return {
    data: {
      is_active: !!schedule && schedule.aktif !== false && (!!meeting || !hasEnded(schedule, today())),
      jadwal_kegiatan_id: schedule?.id ?? null,
      jadwal_nama: schedule?.nama ?? null,
      jadwal_waktu_mulai: meeting?.from ?? schedule?.waktu_mulai ?? null,
      jadwal_waktu_selesai: meeting?.to ?? schedule?.waktu_selesai ?? null,
      // Whoever tries the school finds a programme running on any day.
      hari_aktif: meeting && !text(schedule?.hari).includes(weekday) ? [weekday] : (schedule?.hari ?? []),
      is_today_scheduled_day: !!meeting,
      is_within_time_window: !!meeting && meeting.from <= now() && now() <= meeting.to,
    },
  }
}

/**
 * What a caller decides about a tap. The id, the meeting and the time are worked out by `record`.
 */
type Mark = Pick<Row<typeof taps>, 'orang_id' | 'tipe' | 'status' | 'catatan' | 'foto_bukti'>

/**
 * Inserts or updates the one row of this person at this meeting. What the mark leaves out, such as
 * the photo when an operator corrects a selfie, stays as it was in the former row.
 */
function record({ records, announce }: Call, sesi_id: string, mark: Mark) {
  const id = `${sesi_id}/${mark.orang_id}`
  const before = records.get(taps, id)
  // The first time of arrival is kept when someone present is marked present again. Marking him
  // absent clears it, so a later return to HADIR gets the time of that correction, not the
  // original one.
  const waktu_tap = isThere(mark) ? (before?.waktu_tap ?? momentOf(today(), now())) : null
  records.put(taps, { ...before, ...mark, id, sesi_id, waktu_tap })
  announce('kegiatan_update', { id: sesi_id })
  return { status: mark.status, is_terlambat: mark.status === 'TERLAMBAT', waktu_tap }
}

/** One tap, two records: a teacher who is there has also begun the lesson that falls into the activity. */
function markTeacher(call: Call, meeting: Meeting, guru: Row<'academic/guru'>, more: Partial<Mark> = {}) {
  // `more` is spread last in the mark below, so a status in it overrides the usual HADIR; the
  // selfie passes only a photo and stays HADIR.
  const { records, announce } = call
  const tap = record(call, meeting.id, { orang_id: guru.id, tipe: 'GURU', status: 'HADIR', ...more })
  // Judged by the status just recorded: a teacher marked IZIN, SAKIT or ALPA opens no lesson.
  const lessons = isThere(tap) ? overlappingLessons(records, meeting) : []
  const opened = lessons
    .filter((lesson) => teacherOf(lesson) === guru.id && isPlanned(lesson))
    .map((lesson) => {
      // The planned lesson is stored as a session of its own, hence a fresh id in place of the one
      // spread in from the plan.
      const id = crypto.randomUUID()
      // `teacherOf` can name somebody other than the lesson's own `guru_id`. If the lesson belongs
      // to one teacher and another one passed the filter, the latter's session is stored as INVAL.
      const guru_status = lesson.guru_id === guru.id ? 'HADIR' : 'INVAL'
      records.put('attendance/sesi-absensi', {
        ...lesson,
        id,
        status: 'BERLANGSUNG',
        is_new: true,
        guru_status,
        keterangan: `[DIBUKA_GURU] ${guru.nama_guru}`,
        AbsenGuru: [{ status: guru_status, waktu_tap: tap.waktu_tap }],
      })
      announce(`sesi:created:${guru.id}`, { id })
      announce('sesi_status_update', { id })
      // The timetable entry is handed back, not the id of the new session; the answer lists these
      // as `jadwal_kbm_opened`.
      return lesson.jadwal_kbm_id
    })
  announce('absen_guru_update', { id: guru.id })
  const { nama_guru, nip, jenis_ptk, foto } = guru
  return {
    ...tap,
    guru: { nama_guru, nip, jenis_ptk, foto },
    synced_kbm: opened.length > 0,
    jadwal_kbm_opened: opened,
    message: `Presensi ${nama_guru} berhasil dicatat.`,
  }
}

/** A club is for its members, any other activity for classes. */
function takesPart(records: Records, { schedule }: Meeting, { id, kelas_id }: Row<'academic/siswa'>) {
  // An ESKUL schedule whose name matches no club is judged by its classes, as any other activity
  // is.
  const club = schedule.jenis_kegiatan === 'ESKUL' && clubNamed(records, schedule.nama)
  return club
    ? membersOf(records, club.id).some(({ siswa_id }) => siswa_id === id)
    : classesOf(records, schedule).some((kelas) => kelas.id === kelas_id)
}

/**
 * Looks for a pupil first and for a teacher only if there is none, so the same terminal serves
 * both. A pupil may be booked into a meeting other than the one passed in, whereas a teacher is
 * recorded at exactly that one.
 */
function tapCode(call: CallWith<typeof which>, meeting: Meeting, code: string) {
  const { records, body: asked } = call
  const isNamed = ({ id, nis, nisn, nip, no_rfid }: Doc) => [id, nis, nisn, nip, no_rfid].includes(code)
  // Only active pupils are searched. The code of one who has left goes on to the teachers and,
  // matching none, ends as an unknown card.
  const siswa = records.find('academic/siswa', { status: 'AKTIF' }).find(isNamed)
  if (!siswa) {
    const guru = records.find('academic/guru').find(isNamed)
    if (!guru) throw new Refusal(404, 'Kartu tidak dikenal.')
    return markTeacher(call, meeting, guru)
  }
  // The schedule of the terminal's meeting is passed on as the named one: if two grades drill at
  // the same hour and the pupil belongs to the other, `takesPart` drops the named meeting and the
  // other one is taken.
  const { id, nama_siswa, nis, nisn, foto } = siswa
  // Two grades may drill at once, each with a schedule of its own, before one terminal.
  const own = todays(records, { ...asked, jadwal_kegiatan_id: meeting.schedule.id }, (one) =>
    takesPart(records, one, siswa),
  )
  if (!own) throw new Refusal(422, `${nama_siswa} bukan peserta kegiatan ini.`)
  // A pupil's second tap is refused whatever the first one says, so a card cannot overwrite an
  // existing mark or its time. Teachers have no such check: `markTeacher` updates their row.
  if (records.get(taps, `${own.id}/${id}`)) throw new Refusal(409, `${nama_siswa} sudah tercatat.`)
  // Measured from the pupil's own meeting, not the terminal's. With a start at 07:00, a tap at
  // 07:30 is HADIR and one at 07:31 is TERLAMBAT.
  const isLate = toMinutes(now()) - toMinutes(own.from) > LATE_AFTER
  return {
    ...record(call, own.id, { orang_id: id, tipe: 'SISWA', status: isLate ? 'TERLAMBAT' : 'HADIR' }),
    siswa: { nama_siswa, nis, nisn, foto, nama_kelas: classOf(records, id)?.nama_kelas },
    synced_kbm: false,
    message: `Presensi ${nama_siswa} berhasil dicatat.`,
  }
}

function terminalFeed({ records, query }: Call) {
  const meeting = todays(records, query)
  // Absentees marked by hand are left out. The order of the store is reversed before the list is
  // cut, so the rows that come last there lead the feed.
  const rows = meeting ? records.find(taps, { sesi_id: meeting.id }).filter(isThere).reverse() : []
  const students = rows.filter(({ tipe }) => tipe === 'SISWA')
  // A limit that is missing, not a number or 0 becomes 30. Only the feed is cut: the summary below
  // counts every row.
  const feed = rows.slice(0, Number(query.limit) || 30).map(({ id, tipe, orang_id, status, waktu_tap }) => ({
    id,
    tipe,
    status,
    waktu_tap,
    nama: records.get('academic/siswa', orang_id)?.nama_siswa ?? records.get('academic/guru', orang_id)?.nama_guru,
    nama_kelas: classOf(records, orang_id)?.nama_kelas ?? null,
  }))
  // Teachers are counted as whatever is not SISWA, so another `tipe` would be added to them unless
  // this sum is changed too.
  const summary = {
    siswa_hadir: students.length,
    siswa_terlambat: students.filter(({ status }) => status === 'TERLAMBAT').length,
    guru_hadir: rows.length - students.length,
    total_hadir: rows.length,
  }
  return { data: { feed, summary } }
}

/**
 * Also catches a signed-in user of the staff to whom no teacher's record belongs, when he sends a
 * selfie.
 */
function teacherNamed(records: Records, id: unknown) {
  const guru = records.get('academic/guru', id)
  if (!guru) throw new Refusal(422, 'Guru tidak ditemukan.')
  return guru
}

/** Nobody shows himself at an activity long before it begins. */
const isEarly = ({ tanggal, from }: Meeting) => !!from && Date.now() < Date.parse(momentOf(tanggal, from)) - EARLY_MS

/**
 * Where teachers need not tap at a terminal, whoever is expected at an activity has a card for it among his lessons, and
 * shows by a selfie that he is there.
 */
export function selfieCards(records: Records, guru_id: string) {
  if (!schoolDays(records)(today())) return []
  // Asked per schedule, as one activity may demand the terminal while another does not. The selfie
  // route checks the same policy again when the photo arrives.
  const free = records
    .find('kesiswaan/jadwal-kegiatan')
    .filter((one) => !policyOf(records, one).wajib_tap_terminal_guru)
  return free.flatMap((schedule) => {
    const meeting = meetingOf(schedule, today())
    // Without a meeting today `own` is empty as well, so the one check below covers both a day off
    // and a teacher who is not expected.
    const own = meeting && companionsOf(records, meeting).find((one) => one.guru_id === guru_id)
    if (!own) return []
    const { tanggal, from, to } = meeting
    // A meeting without an end stays open until the last minute of the day.
    const waktu_selesai = momentOf(tanggal, to || '23:59')
    // Whoever has shown himself has done all that is asked of him: his next lesson takes the first place.
    const isFinished = own.status !== 'BELUM_TAP' || Date.now() > Date.parse(waktu_selesai)
    // Computed anew for each request and not stored; the id comes from the schedule, so it is the
    // same each time. Before the meeting a card is upcoming, then ready to open, and finished once
    // a status is recorded or the end has passed.
    return {
      id: `keg_virtual_${schedule.id}`,
      is_guru_kegiatan_selfie_card: true,
      is_virtual: true,
      jadwal_kegiatan_id: schedule.id,
      jenis_kegiatan: schedule.jenis_kegiatan,
      mapel_nama: schedule.nama,
      kelas_nama: own.kelas_nama ?? 'Kegiatan Sekolah',
      guru_id,
      tanggal,
      waktu_mulai: momentOf(tanggal, from),
      waktu_selesai,
      guru_status: own.status,
      status: isFinished ? 'SELESAI' : 'TERJADWAL',
      isReadyToOpen: !isFinished && !isEarly(meeting),
      isUpcoming: isEarly(meeting),
      isFinished,
    }
  })
}

/** Attendance at activities besides lessons: by card, by the operator's hand, or by a teacher's selfie. */
export const activityTaps: Family = {
  actions: [
    { method: 'get', path: `${path}/guard-status`, who: insiders, run: guardStatus },
    { method: 'get', path: 'kesiswaan/program-ketarunaan/guard-status', who: insiders, run: guardStatus },
    {
      method: 'get',
      path: `${path}/sesi-hari-ini`,
      who: staff,
      // No meeting today is an ordinary answer with null data, unlike in `running`, where it is a
      // refusal.
      run: ({ records, query }) => {
        const meeting = todays(records, query)
        if (!meeting) return { data: null }
        const { id, schedule, tanggal, from, to } = meeting
        const times = { waktu_mulai: momentOf(tanggal, from), waktu_selesai: momentOf(tanggal, to) }
        return { data: { id, jadwal_kegiatan_id: schedule.id, tanggal, ...times } }
      },
    },
    { method: 'get', path: `${path}/terminal-feed`, who: operators, run: terminalFeed },
    action({
      method: 'post',
      path: `${path}/tap-rfid`,
      who: operators,
      body: { ...which, rfid_token: required(is.text, 'Kode wajib diisi.') },
      // The code is compared exactly with the stored numbers, so blanks sent along with it must go
      // first. `running` is evaluated before the lookup: a caller without the right learns nothing
      // about the code.
      run: (call) => tapCode(call, running(call), call.body.rfid_token.trim()),
    }),
    action({
      method: 'post',
      path: `${path}/tap`,
      who: operators,
      body: { ...which, guru_id: is.id, status: is.oneOf('HADIR', 'IZIN', 'SAKIT', 'ALPA'), catatan: is.text },
      // The operator may set any of the four statuses and may repeat himself to correct one.
      // Leaving out the status means HADIR, which also opens the teacher's overlapping lessons.
      run: (call) => {
        const { records, body } = call
        const mark = { status: body.status ?? 'HADIR', catatan: body.catatan }
        return markTeacher(call, running(call), teacherNamed(records, body.guru_id), mark)
      },
    }),
    action({
      method: 'post',
      path: `${path}/selfie-guru`,
      who: staff,
      body: { ...which, foto_bukti: required(is.text, 'Foto wajib diambil.') },
      run: (call) => {
        const { records, body, user } = call
        const mark = { foto_bukti: keepPhoto(call, body.foto_bukti) }
        // The teacher's timeline knows best which activity is on: its card is taken at its word.
        const [schedule = { id: text(body.jenis_kegiatan), nama: '' }] = schedulesOf(records, body)
        // An empty name marks the default from the line above, used when no schedule matches the
        // request; there is no policy to look up for it.
        if (schedule.nama && policyOf(records, schedule).wajib_tap_terminal_guru)
          throw new Refusal(422, `Guru wajib tap di terminal kegiatan ${schedule.nama}.`)
        // The empty start makes `isEarly` answer false, so a selfie for something not planned
        // today is never refused as too soon. The date in the id keeps the taps of different days
        // apart.
        const unplanned = { id: `${schedule.id}@${today()}`, schedule, tanggal: today(), from: '', to: '' }
        const meeting = todays(records, body) ?? unplanned
        if (isEarly(meeting)) throw new Refusal(409, `${schedule.nama} belum dimulai.`)
        // The teacher is taken from the signed-in user and not from the body, so a selfie can only
        // record its sender.
        const tap = markTeacher(call, meeting, teacherNamed(records, user.guru_id), mark)
        return { ...tap, message: 'Kehadiran kegiatan berhasil dicatat.' }
      },
    }),
  ],
  addsToSeeds: { cakrawala: { 'kesiswaan/jadwal-kegiatan': seedProgrammes } },
}
