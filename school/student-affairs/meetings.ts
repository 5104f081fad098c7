// The meetings of an activity, and who attends them. Today's attendance is what has been tapped; that of past meetings
// of the seeded programmes is worked out, as all long histories are.
import { groupBy } from '../../src/core/groups.ts'
import { hasEnded } from '../../src/schedule/rules.ts'
import { semesterOn, studentsOn } from '../academic/seating.ts'
import { holdersIn } from '../access/people.ts'
import { termDays } from '../attendance/schoolDays.ts'
import { sessionsOf, teacherOf } from '../attendance/sessionsOfDay.ts'
import { text } from '../engine/action.ts'
import { addDays, clockHere, momentOf, today, toMinutes, toTime, weekdayOf } from '../engine/clock.ts'
import type { Match, Records, Row } from '../engine/store.ts'
import { internsOn } from '../internship/days.ts'
import { asOn, policyOf } from '../schedule/activities.ts'
import { chance, hasHistory, presenceOf } from '../seed/history.ts'
import { clubNamed, membersOn } from './clubMembers.ts'
import { leaveOf } from './leaveOf.ts'
import { exitFrom } from './permits.ts'
import { isSeeded } from './programmes.ts'

const schedules = 'kesiswaan/jadwal-kegiatan'
export const taps = 'attendance/absen-kegiatan'

export type Schedule = Row<typeof schedules>
export type Meeting = {
  id: string
  schedule: Schedule
  tanggal: string
  from: string
  to: string
  /** Nobody tapped: the students' attendance was entered afterwards. */
  isEntered?: boolean
}

/** "DUHA", "DHUHA" and "Pembiasaan Dhuha" are one kind, as are "KETARUNAAN" and "Ketarunaan". */
export const kindOf = (name: unknown) => {
  const word = text(name).toUpperCase().replaceAll('_', ' ')
  return /DH?UHA/.test(word) ? 'DUHA' : word.includes('TARUNA') ? 'KETARUNAAN' : word
}

export const isOfKind = ({ nama, jenis_kegiatan }: Pick<Schedule, 'nama' | 'jenis_kegiatan'>, kind: unknown) =>
  [nama, jenis_kegiatan].map(kindOf).includes(kindOf(kind))

/**
 * The schedules that a request means: the one of its id or meeting, with those that hold the same activity at other
 * times, else the active ones of its kind. The cadets' ceremonies and roll calls are theirs as their drills are.
 */
export function schedulesOf(
  records: Records,
  asked: Record<string, unknown>,
  match: Match<typeof schedules> = { aktif: true },
) {
  const named = records.get(schedules, asked.jadwal_kegiatan_id || text(asked.sesi_id).split('@')[0])
  const kind = asked.jenis_kegiatan || named?.nama || 'KETARUNAAN'
  const cycle = kindOf(kind) === 'KETARUNAAN' ? cadetCycle(records, match) : []
  const ofKind = cycle.length ? cycle : records.find(schedules, match).filter((one) => isOfKind(one, kind))
  if (!named) return ofKind
  // A mosque may hold one grade a day, each with a schedule of its own.
  const programme = kindOf(kind) === 'DUHA' ? ofKind : cycle
  const isPart = programme.some(({ id }) => id === named.id)
  const same = isPart ? programme : records.find(schedules, { ...match, nama: named.nama })
  return [named, ...same.filter(({ id }) => id !== named.id)]
}

/** Whoever tries the school finds the seeded programmes running, until their time is changed. */
export function meetingOf(now: Schedule, tanggal: string): Meeting | undefined {
  const schedule = asOn(now, tanggal)
  const meeting = { id: `${schedule.id}@${tanggal}`, schedule, tanggal }
  if (schedule.aktif === false) return undefined
  if (tanggal === today() && isSeeded(schedule)) {
    const now = toMinutes(clockHere().slice(11))
    const start = now - (now % 30)
    return { ...meeting, from: toTime(start), to: toTime(Math.min(start + 45, 1439)) }
  }
  const isInForce =
    text(schedule.berlaku_mulai).slice(0, 10) <= tanggal && tanggal <= (text(schedule.berlaku_sampai) || '9999')
  if (!isInForce || !text(schedule.hari).includes(weekdayOf(tanggal))) return undefined
  return { ...meeting, from: text(schedule.waktu_mulai), to: text(schedule.waktu_selesai) }
}

/**
 * A meeting at which attendance was taken. What was held stays, also when the activity has moved to another weekday
 * since, or has ended.
 */
function heldMeeting(now: Schedule, tanggal: string, isHeld: (id: string) => boolean): Meeting | undefined {
  const schedule = asOn(now, tanggal)
  const id = `${schedule.id}@${tanggal}`
  if (!isHeld(id)) return undefined
  return { id, schedule, tanggal, from: text(schedule.waktu_mulai), to: text(schedule.waktu_selesai) }
}

/** Whether it was entered of an activity, not of a whole day or a lesson. */
const isEntryOf = (schedule: Schedule, { sesi, jenis_kegiatan }: Row<'attendance/backfill'>) =>
  sesi !== 'HARI' && sesi !== 'KBM' && isOfKind(schedule, jenis_kegiatan)

/**
 * A meeting without a terminal, whose attendance was entered afterwards. That is done class by class: of the others
 * nothing is known yet.
 */
function enteredMeeting(now: Schedule, tanggal: string, entries: Row<'attendance/backfill'>[] = []) {
  const meeting = meetingOf(now, tanggal)
  const target_kelas_ids = entries
    .filter((entry) => isEntryOf(now, entry))
    .flatMap(({ kelas_id }) => (meeting && isForClass(meeting.schedule, kelas_id) ? kelas_id : []))
  if (!meeting || !target_kelas_ids.length) return undefined
  return { ...meeting, schedule: { ...meeting.schedule, target_semua_kelas: false, target_kelas_ids }, isEntered: true }
}

/** The meeting of a day that a report is about: of several, the named activity's, or one that was held. */
export function meetingOn(records: Records, of: Schedule[], tanggal: string, named?: string) {
  const isHeld = (sesi_id: string) => records.find(taps, { sesi_id }).length > 0
  const isPast = tanggal < today()
  // On a holiday there was none, unless somebody has tapped or was entered.
  const isClosed = isPast && !termDays(records)(tanggal)
  const entered = isClosed ? records.find('attendance/backfill', { tanggal }) : []
  const meetings = of.flatMap(
    (now) =>
      (isPast && heldMeeting(now, tanggal, isHeld)) ||
      (isClosed ? enteredMeeting(now, tanggal, entered) : meetingOf(now, tanggal)) ||
      [],
  )
  const asked = of.find(({ id }) => id === named)
  // A prayer stands for that of another grade, but no drill for a roll call.
  const alike = meetings.filter(({ schedule }) => !asked || isOfKind(schedule, asked.nama))
  return alike.find(({ schedule }) => schedule.id === named) ?? alike.find(({ id }) => isHeld(id)) ?? alike[0]
}

/**
 * The meetings at which attendance was taken, the oldest first: the school's own, and the last twelve months of those
 * worked out. Today's still goes on.
 */
export function pastMeetings(records: Records, of: Schedule[]) {
  const isInTerm = termDays(records)
  const held = new Set(records.find(taps).map(({ sesi_id }) => sesi_id))
  const entered = groupBy(records.find('attendance/backfill'), ({ tanggal }) => tanggal)
  const dates = [...[...held].map((id) => id.slice(-10)), ...entered.keys()]
  for (let n = 365; n > 0; n--) dates.push(addDays(today(), -n))
  return [...new Set(dates.filter((date) => date < today()))]
    .sort()
    .flatMap((tanggal) =>
      of.flatMap(
        (now): Meeting | [] =>
          heldMeeting(now, tanggal, (id) => held.has(id)) ??
          ((isSeeded(asOn(now, tanggal)) && isInTerm(tanggal) && meetingOf(now, tanggal)) ||
            enteredMeeting(now, tanggal, entered.get(tanggal)) ||
            []),
      ),
    )
}

/** The cadets' drills, and the ceremonies and roll calls that count with them. */
export const cadetCycle = (records: Records, match: Match<typeof schedules> = {}) =>
  records.find(schedules, match).filter((one) => one.termasuk_siklus_ketarunaan || kindOf(one.nama) === 'KETARUNAAN')

/** The activities that were going on, as they were on that day. */
export function runningOn(of: Schedule[], date: string) {
  const active = of.map((schedule) => asOn(schedule, date)).filter(({ aktif }) => aktif !== false)
  // Last year's classes are no longer meant, once this year has a schedule of its own.
  const going = active.filter((schedule) => !hasEnded(schedule, date))
  return going.length ? going : active
}

export const isForClass = ({ target_semua_kelas, target_kelas_ids }: Schedule, kelas_id: string) =>
  target_semua_kelas || text(target_kelas_ids).split(',').includes(kelas_id)

export const classesOf = (records: Records, schedule: Schedule) =>
  records.find('academic/kelas').filter(({ id }) => isForClass(schedule, id))

/** Why a student or teacher is away: by an approved letter, or as somebody has entered it. */
function excuseOf(records: Records, person: string, { tanggal, from, to }: Meeting) {
  // A teacher's may be for some hours only.
  const absence = leaveOf(records, person, tanggal, { from, to: to || '24:00' })
  if (absence?.status === 'DISETUJUI') return absence.tipe_izin === 'SAKIT' ? 'SAKIT' : 'IZIN'
  const leave = records
    .find('kurikulum/wali-kelas/permohonan-izin', { siswa_id: person, status: 'DISETUJUI' })
    .find(({ tanggal_mulai, tanggal_selesai }) => tanggal_mulai <= tanggal && tanggal <= tanggal_selesai)
  const entered = [
    ...records.find('attendance/backfill', { siswa_id: person, tanggal, sesi: 'HARI' }),
    ...records.find('attendance/gerbang', { orang_id: person, tanggal, arah: 'GERBANG_DATANG' }),
  ].find(({ status }) => ['SAKIT', 'IZIN', 'DISPEN'].includes(status))
  return leave?.tipe_izin ?? entered?.status
}

export function attendanceOf(records: Records, meeting: Meeting, person: string) {
  const { id, schedule, tanggal, from, to } = meeting
  const tapped = records.get(taps, `${id}/${person}`)
  if (tapped) return { status: tapped.status, waktu_tap: tapped.waktu_tap, catatan: tapped.catatan }
  const away = (status: string) => ({ status, waktu_tap: null, catatan: null })
  const entered = records
    .find('attendance/backfill', { siswa_id: person, tanggal })
    .find((entry) => isEntryOf(schedule, entry))
  if (entered) return { ...away(entered.status), catatan: entered.catatan ?? null }
  const excuse = excuseOf(records, person, meeting)
  if (excuse) return away(excuse)
  // As in lessons: whoever was sent home at ten has not skipped the afternoon.
  const exit = exitFrom(records, person, {
    tanggal,
    waktu_mulai: momentOf(tanggal, from),
    waktu_selesai: momentOf(tanggal, to || from),
  })
  if (exit) return { ...away('IZIN'), catatan: exit.note }
  if (tanggal >= today() || !isSeeded(schedule) || !hasHistory(person)) return away('BELUM_TAP')
  const { status, at } = presenceOf(person, tanggal)
  const luck = chance(person, id)
  if (!at || luck < 45) return away(at ? 'ALPA' : status)
  const late = luck < 100 ? 16 : luck % 10
  return { ...away(late > 15 ? 'TERLAMBAT' : 'HADIR'), waktu_tap: momentOf(tanggal, toTime(toMinutes(from) + late)) }
}

export const isThere = ({ status }: { status: string }) => status === 'HADIR' || status === 'TERLAMBAT'

/** The club whose practice a meeting is. It is for members, whatever their class, and for nobody else. */
const clubOf = (records: Records, { schedule }: Meeting) =>
  schedule.jenis_kegiatan === 'ESKUL' ? clubNamed(records, schedule.nama) : undefined

/** Interns are expected elsewhere, but may have come. */
export function studentsOf(records: Records, meeting: Meeting, kelas_id: string) {
  const interns = internsOn(records, meeting.tanggal)
  const club = clubOf(records, meeting)
  const members = club && new Set(membersOn(records, club.id, meeting.tanggal).map(({ siswa_id }) => siswa_id))
  const isExpected = (id: string) => !interns.has(id) && (!members || members.has(id))
  return studentsOn(records, kelas_id, meeting.tanggal)
    .filter(({ id }) => isExpected(id) || records.get(taps, `${meeting.id}/${id}`))
    .map((siswa) => ({ siswa, ...attendanceOf(records, meeting, siswa.id) }))
}

/** The classes from which students may be expected. */
export const classesAt = (records: Records, meeting: Meeting) =>
  clubOf(records, meeting) ? records.find('academic/kelas') : classesOf(records, meeting.schedule)

/** The lessons of the activity's classes that fall into its time. */
export function overlappingLessons(records: Records, { schedule, tanggal, from, to }: Meeting) {
  const classes = classesOf(records, schedule).map(({ id }) => id)
  const time = (moment: unknown) => text(moment).slice(11, 16)
  return sessionsOf(records, tanggal).filter(
    (lesson) =>
      classes.includes(text(lesson.kelas_id)) && time(lesson.waktu_mulai) < to && time(lesson.waktu_selesai) > from,
  )
}

/** Who held a post on the day of a meeting: whoever has taken it over since was not expected there. */
export function holdersThen(records: Records, unit: unknown, date: string) {
  const year = semesterOn(records, date)?.tahun_pelajaran_id
  const ofYear = records.find('academic/struktur-anggota', { struktur_id: unit, tahun_pelajaran_id: year })
  if (!year || !ofYear.length) return holdersIn(records, unit, year)
  // Until somebody was named, and between two holders, it was vacant.
  return ofYear
    .filter(({ start_date }) => text(start_date).slice(0, 10) <= date)
    .filter(({ is_active, end_date }) => is_active !== false || date < text(end_date))
}

/** Teachers with an overlapping lesson, the homeroom teachers, and the holders of the posts that the rule names. */
export function companionsOf(records: Records, meeting: Meeting) {
  const policy = policyOf(records, meeting.schedule, meeting.tanggal)
  const classes = classesOf(records, meeting.schedule).map(({ id }) => id)
  const teaching = (policy.wajib_guru_beririsan ? overlappingLessons(records, meeting) : []).map((lesson) => ({
    guru_id: teacherOf(lesson),
    jabatan_kode: 'GURU_MAPEL',
    kelas_id: lesson.kelas_id,
    lesson,
  }))
  const holding = records
    .find('academic/struktur-organisasi')
    .filter(({ kode, kelas_id }) =>
      kode === 'WALIKELAS' ? classes.includes(text(kelas_id)) : policy.wajib_position_ids.includes(text(kode)),
    )
    .flatMap((unit) =>
      holdersThen(records, unit.id, meeting.tanggal).map(({ guru_id }) => {
        return { guru_id, jabatan_kode: text(unit.kode), kelas_id: unit.kelas_id, lesson: undefined }
      }),
    )
  return [...teaching, ...holding].flatMap(({ guru_id, jabatan_kode, kelas_id, lesson }, n, all) => {
    const guru = records.get('academic/guru', guru_id)
    if (!guru || all.findIndex((other) => other.guru_id === guru_id) < n) return []
    return {
      guru_id: guru.id,
      nama_guru: guru.nama_guru,
      jabatan_kode,
      kelas_nama: records.get('academic/kelas', kelas_id)?.nama_kelas ?? null,
      mapel_nama: records.get('academic/mapel', lesson?.mapel_id)?.nama_mapel ?? null,
      jam_kbm: lesson
        ? [lesson.waktu_mulai, lesson.waktu_selesai].map((at) => text(at).slice(11, 16)).join(' - ')
        : null,
      kbm_status: lesson?.status ?? null,
      ...attendanceOf(records, meeting, guru.id),
    }
  })
}
