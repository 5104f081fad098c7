// The lessons of a day as sessions: worked out from the timetable until somebody opens one, which is then stored.
import { isPresent } from '../../src/attendance/rules.ts'
import { studentsOn } from '../academic/seating.ts'
import { type Viewer } from '../engine/access.ts'
import { found, text, type Call } from '../engine/action.ts'
import { clockHere, momentOf, today, toMinutes, toTime, weekdayOf } from '../engine/clock.ts'
import { embedded, only } from '../engine/resource.ts'
import type { Doc, Records, Row } from '../engine/store.ts'
import { suspendedOn } from '../schedule/freeOfLessons.ts'
import { bellOf, lessonsOf } from '../schedule/hours.ts'
import { lessonsOn } from '../seed/bells.ts'
import { chance, skipsLesson } from '../seed/history.ts'
import { absenceOf, whoComes } from '../student-affairs/leaveOf.ts'
import { exitFrom } from '../student-affairs/permits.ts'
import { dayOf, type School } from './days.ts'
import { schoolDays } from './schoolDays.ts'

const path = 'attendance/sesi-absensi'
const taps = 'attendance/absen-siswa'
const notes = 'attendance/sesi-catatan'
const timetable = 'kurikulum/jadwal-kbm'

export type Session = Row<typeof path>
type Lesson = Row<typeof timetable>

const ROOM = 'meet-kbm-'

const taughtBy = ({ kelas_id, mapel_id, guru_id }: Lesson) => [kelas_id, mapel_id, guru_id].join()

/** Lessons of one class that follow each other with the same subject and teacher are one session. */
function blocksOf(records: Records, hari: string, date: string, moved: number) {
  const rows = lessonsOf(records, hari, date, moved)
    .filter((row) => bellOf(records, row, date))
    .toSorted((a, b) => taughtBy(a).localeCompare(taughtBy(b)) || Number(a.slot_index) - Number(b.slot_index))
  const blocks: { first: Lesson; last: Lesson }[] = []
  for (const row of rows) {
    const before = blocks.at(-1)?.last
    // An hour that is handed over has its own teacher.
    const isSame =
      before &&
      taughtBy(before) === taughtBy(row) &&
      (before.guru_pelaksana_id || null) === (row.guru_pelaksana_id || null)
    if (isSame && Number(row.slot_index) === Number(before.slot_index) + 1) blocks.at(-1)!.last = row
    else blocks.push({ first: row, last: row })
  }
  return blocks
}

/** A teacher who opens a lesson so many minutes after its start is late. */
const LATE_AFTER = 10

/** What became of a lesson that nobody here has touched: most are held, some late, some by a substitute. */
function courseOf(id: string, date: string) {
  // Only the seeded week has a made-up past. A lesson that somebody has placed is held when somebody opens it.
  const mark = id.startsWith('jadwal-') ? chance(id, date) : Infinity
  if (mark < 760) return 'HADIR'
  if (mark < 860) return 'TERLAMBAT'
  if (mark < 900) return 'INVAL'
  return mark < 930 ? 'SAKIT' : undefined
}

type Block = ReturnType<typeof blocksOf>[number]
type Day = { date: string; planned: Block[]; moved: number; now: string }

/** A session of the timetable on a date, as far as the clock has come. */
function sessionOf(records: Records, { first, last }: Block, day: Day): Session {
  const { date, moved, now } = day
  const at = (time = '') => toTime(toMinutes(time) + moved)
  const hours = { from: at(bellOf(records, first, date)?.jam_mulai), to: at(bellOf(records, last, date)?.jam_selesai) }
  const hasPassed = (time: string) => `${date}T${time}` <= now
  const isOver = hasPassed(hours.to)
  const planned = {
    id: `sched_${first.id}`,
    jadwal_kbm_id: first.id,
    tanggal: date,
    jenis_kegiatan: 'KBM',
    kelas_id: first.kelas_id,
    mapel_id: first.mapel_id,
    guru_id: first.guru_id,
    guru_pelaksana_id: first.guru_pelaksana_id,
    unit_pengajaran_id: first.unit_pengajaran_id,
    semester_id: first.semester_id,
    slot_mulai: first.slot_index,
    slot_selesai: last.slot_index,
    waktu_mulai: momentOf(date, hours.from),
    waktu_selesai: momentOf(date, hours.to),
    status: isOver ? 'SELESAI' : 'TERJADWAL',
    guru_status: isOver ? 'ALPA' : 'BELUM_TAP',
  }

  const changes = records.get(notes, `${first.id}-${date}`)?.changes
  if (changes) {
    const asked = changes.guru_pelaksana_id
    const comes = asked ? whoComes(records, asked, date, hours) : undefined
    return {
      ...planned,
      ...absenceOf(records, teacherOf(first), date, hours),
      ...changes,
      ...(asked && { guru_pelaksana_id: comes?.id ?? null, guru_pengganti_nama: comes?.nama_guru ?? null }),
    }
  }

  const course = courseOf(first.id, date)
  const isHeld = !!course && course !== 'SAKIT'
  const absence = absenceOf(records, teacherOf(first), date, hours, isHeld)
  if (absence) return { ...planned, ...absence }
  // The demo teacher opens his present lesson himself.
  if (first.guru_id === 'guru-guru' && !isOver) return planned
  if (!isHeld) return course && hasPassed(hours.from) ? { ...planned, guru_status: course } : planned
  const came = toTime(toMinutes(hours.from) + (chance(first.id) % 7) + (course === 'TERLAMBAT' ? LATE_AFTER : 0))
  if (!hasPassed(came)) return planned
  const inval = course === 'INVAL' && !first.guru_pelaksana_id ? substitute(records, { first, last }, day) : undefined
  return {
    ...planned,
    id: `sesi-${first.id}-${date}`,
    status: isOver ? 'SELESAI' : 'BERLANGSUNG',
    guru_status: course,
    ...(inval && { guru_pengganti_nama: inval.nama_guru, guru_pelaksana_id: inval.id }),
    AbsenGuru: [{ status: course, waktu_tap: momentOf(date, came) }],
    keterangan: `[DIBUKA_GURU] ${text((inval ?? records.get('academic/guru', teacherOf(first)))?.nama_guru)}`,
    foto_kegiatan: null,
    ...(chance(date, first.id) > 250 && {
      ProgresMateri: {
        judul_materi: 'Pembahasan materi dan latihan',
        pencapaian_persen: 100,
        mode_pelaksanaan: 'TATAP_MUKA',
      },
    }),
  }
}

/** A seeded teacher without a lesson at that time on that day: one who was added later has no made-up past. */
function substitute(records: Records, { first, last }: Block, { date, planned }: Day) {
  const others = records.find('academic/guru', { jenis_ptk: 'PENDIDIK' }).filter(({ id }) => id.startsWith('guru-'))
  const place = chance(first.id, date, 'inval') % others.length
  const isFree = ({ id }: { id: string }) =>
    !planned.some(
      (one) =>
        one.first.guru_id === id && first.slot_index <= one.last.slot_index && one.first.slot_index <= last.slot_index,
    )
  return [...others.slice(place), ...others].find(isFree)
}

/** Who has to give a lesson. */
export const teacherOf = ({ guru_pelaksana_id, guru_id }: Pick<Session, 'guru_id' | 'guru_pelaksana_id'>) =>
  guru_pelaksana_id || guru_id

/** Whose lessons may fall to a teacher on a date: his own, and those of colleagues who are away. */
function ownersFor(records: Records, teacher: unknown, date: string) {
  const owners = new Set([teacher])
  // A set also walks through what is added on the way: a substitute may be away, too.
  for (const guru_inval_id of owners) {
    for (const leave of records.find('piket/guru-izin', { guru_inval_id, status: 'DISETUJUI' }))
      if (leave.tanggal_mulai <= date && date <= leave.tanggal_selesai) owners.add(leave.guru_id)
  }
  return owners
}

/** All sessions of a day, or those that one teacher has to give: the opened ones, and with them the lessons that only stand in the timetable. */
export function sessionsOf(records: Records, date: string, teacher?: unknown) {
  const owners = teacher ? ownersFor(records, teacher, date) : undefined
  const isMeant = (one: Session) => !teacher || teacherOf(one) === teacher
  const mayBeMeant = (lesson: Lesson) =>
    !owners ||
    owners.has(teacherOf(lesson)) ||
    owners.has(records.get(notes, `${lesson.id}-${date}`)?.changes.guru_pelaksana_id)
  const stored = records.find(path, { tanggal: date })
  const now = clockHere()
  const isSchoolDay = schoolDays(records)(date)
  const { hari, moved } = lessonsOn(date, isSchoolDay)
  const planned = isSchoolDay || date >= today() ? blocksOf(records, hari, date, moved) : []
  const isSuspended = suspendedOn(records, date)
  const known = new Set(planned.map(({ first }) => first.id))
  // Also what has been opened before its hour was placed anew.
  const isHeld = ({ first, last }: (typeof planned)[number]) =>
    stored.some(
      (one) =>
        one.jadwal_kbm_id === first.id ||
        (one.kelas_id === first.kelas_id &&
          Number(one.slot_mulai) <= last.slot_index &&
          first.slot_index <= Number(one.slot_selesai) &&
          (one.guru_id === first.guru_id || !known.has(text(one.jadwal_kbm_id)))),
    )
  return [
    ...stored.filter(isMeant),
    ...planned
      .filter((block) => mayBeMeant(block.first) && !isHeld(block) && !isSuspended(block.first))
      .map((block) => sessionOf(records, block, { date, planned, moved, now }))
      .filter(isMeant),
  ].sort((a, b) => text(a.waktu_mulai).localeCompare(text(b.waktu_mulai)))
}

export const isPlanned = ({ id }: Doc) => id.startsWith('sched_')

/** Whether its teacher is said to be away. */
export const isAway = ({ guru_status }: Pick<Session, 'guru_status'>) =>
  !!guru_status && guru_status !== 'BELUM_TAP' && !isPresent(guru_status)

/**
 * How whoever has to give a lesson is there. Why its own teacher is away says nothing of a substitute, who is waited for
 * until he comes.
 */
export function teacherStatusOf(session: Session) {
  const { guru_id, guru_status, AbsenGuru } = session
  if (teacherOf(session) === guru_id || !isAway(session) || guru_status === 'ALPA') return guru_status ?? 'BELUM_TAP'
  return AbsenGuru?.[0]?.waktu_tap ? 'INVAL' : 'BELUM_TAP'
}

/**
 * Whether a lesson was given by who had to. One that the class began, or that somebody opened so that it works by
 * itself, adds nothing to the hours of a teacher who is said to be away.
 */
export function isGiven(session: Session) {
  const { guru_id, guru_status } = session
  // With a substitute, the status may still say why the teacher is away.
  return !isPlanned(session) && (!isAway(session) || (teacherOf(session) !== guru_id && guru_status !== 'ALPA'))
}

/** How many lesson hours a session is. One without a place in the timetable, as one made up for, counts by its time. */
export function hoursOf(records: Pick<Records, 'find' | 'tenant'>, session: Session) {
  const { kelas_id, tanggal, slot_mulai, slot_selesai, waktu_mulai, waktu_selesai } = session
  if (typeof slot_mulai === 'number') return Number(slot_selesai ?? slot_mulai) - slot_mulai + 1
  const date = text(tanggal)
  const bell = bellOf(records, { kelas_id: text(kelas_id), hari: weekdayOf(date), slot_index: 1 }, date)
  const length = bell ? toMinutes(bell.jam_selesai) - toMinutes(bell.jam_mulai) : 45
  const minutes = (Date.parse(text(waktu_selesai)) - Date.parse(text(waktu_mulai))) / 60_000
  return Math.max(1, Math.round(minutes / length) || 1)
}

/** What was entered for a student's lesson later than its roll. */
export const backfillOf = (records: Records, siswa_id: string, { tanggal, mapel_id }: Session) =>
  records
    .find('attendance/backfill', { siswa_id, tanggal: text(tanggal), sesi: 'KBM' })
    .find((one) => one.mapel_id === mapel_id)

/** Who sits in the class, and whether he is there. Interns are expected elsewhere. */
export function rowsOf(school: School, session: Session) {
  const { records } = school
  const date = text(session.tanggal)
  const start = toMinutes(text(session.waktu_mulai).slice(11, 16))
  const touched = new Map(records.find(taps, { sesi_id: session.id }).map((tap) => [tap.siswa_id, tap]))
  const isOver = stateOf(session).isFinished
  return studentsOn(records, text(session.kelas_id), date).flatMap((siswa) => {
    const { status, note, atWork, arrived } = dayOf(school, siswa.id, date)
    if (atWork) return []
    const isHere = isPresent(status)
    const isExcused = !!status && !isHere && status !== 'ALPA'
    const exit = isExcused ? undefined : exitFrom(records, siswa.id, session)
    const isHome = !!exit?.isSentHome
    const came = arrived ? toMinutes(arrived) : start
    const isLate = status === 'TERLAMBAT' && came > start
    // In a lesson that has just been opened not everybody is counted yet, nor is who came through the gate after it began.
    const waits =
      !isExcused &&
      (!!session.is_new ||
        (isHere && session.status === 'BERLANGSUNG' && (isLate || chance(siswa.id, session.id) < 250)))
    const skips = isHere && !!session.mapel_id && skipsLesson(siswa.id, date, session.slot_mulai)
    const filled = backfillOf(records, siswa.id, session)
    const marked = touched.get(siswa.id)
    // A letter that came after the lesson explains the absence here as in the recaps.
    const reason = isOver && marked?.status === 'ALPA' && (isExcused ? status : exit && 'IZIN')
    /** Where nobody has marked it. */
    const usual = () => {
      if (isHome) return 'IZIN'
      if (waits || !status) return 'BELUM_TAP'
      if (skips) return exit ? 'IZIN' : 'ALPA'
      return isHere ? 'HADIR' : status
    }
    return {
      id: `${session.id}-${siswa.id}`,
      siswa_id: siswa.id,
      siswa_akademik_id: siswa.id,
      kelas_id: session.kelas_id,
      status: usual(),
      waktu_tap:
        isHere && !waits && !skips && !isHome
          ? momentOf(date, toTime(Math.max(came, start + (chance(siswa.id, date) % 9))))
          : null,
      is_terlambat: false,
      menit_keterlambatan: 0,
      catatan: isExcused ? note : (exit?.note ?? null),
      ...marked,
      ...(reason && { status: reason, catatan: text(marked.catatan) || note || exit?.note || null }),
      ...(filled && {
        status: isPresent(filled.status) ? 'HADIR' : filled.status,
        is_terlambat: filled.status === 'TERLAMBAT',
        waktu_tap: null,
      }),
    }
  })
}

export function summaryOf(school: School, session: Session) {
  const counts: Record<string, number> = { total: 0, HADIR: 0, TERLAMBAT: 0, IZIN: 0, SAKIT: 0, ALPA: 0 }
  for (const { status, is_terlambat } of isPlanned(session) ? [] : rowsOf(school, session)) {
    const code = status === 'HADIR' && is_terlambat ? 'TERLAMBAT' : text(status)
    counts[code] = (counts[code] ?? 0) + 1
    counts.total! += 1
  }
  return counts
}

/** Nobody can finish a session once its time is over, so it ends by itself this long after that, or after its entry. */
const GRACE_MS = 30 * 60_000

/** How long before its start a lesson may begin. */
export const EARLY_MS = 15 * 60_000

/** How far a session is, by the clock. One that is entered by hand may be for a later day. */
export function stateOf(session: Session) {
  const [now, start, end] = [Date.now(), Date.parse(text(session.waktu_mulai)), Date.parse(text(session.waktu_selesai))]
  const isOpened = !isPlanned(session)
  const last = Math.max(end, Date.parse(text(session.created_at)) || 0)
  const isFinished = isOpened && (session.status === 'SELESAI' || now > last + GRACE_MS)
  const isEarly = now < start - EARLY_MS
  return {
    isLive: isOpened && !isFinished && !isEarly && now <= end,
    isFinished,
    isOverdue: !isFinished && (isOpened ? now > end : now > start + LATE_AFTER * 60_000),
    isReadyToOpen: !isOpened && !isEarly && now <= end,
    isUpcoming: !isFinished && isEarly,
  }
}

const fieldsShown = {
  'academic/kelas': ['id', 'nama_kelas', 'tingkat', 'jurusan_id'],
  'academic/mapel': ['id', 'nama_mapel', 'kode_mapel'],
  'academic/guru': ['id', 'nama_guru', 'nip', 'foto', 'no_hp'],
}

/** A month of a whole school has thousands of sessions: each carries no more than its card needs. */
function brief(viewer: Viewer, kind: keyof typeof fieldsShown, id: unknown) {
  const row = embedded(viewer, kind, id)
  return row && only(row, fieldsShown[kind])
}

/** On a day of distance learning every open lesson has a meeting room. */
function distanceOf(records: Records, session: Session) {
  const isRemote = records
    .find('attendance/kejadian-khusus', { tanggal: text(session.tanggal), jenis: 'PJJ' })
    .some(({ kelas_id }) => !kelas_id || kelas_id === session.kelas_id)
  if (!isRemote) return undefined
  return { is_pjj_daring: true, ...(!isPlanned(session) && { meeting_room_id: ROOM + session.id }) }
}

/** The notes on the class and on single students are for their teachers, those on a teacher for his colleagues. */
const forStudents = ({ ProgresMateri, AbsenGuru }: Session) => ({
  guru_catatan: null,
  ...(AbsenGuru && { AbsenGuru: AbsenGuru.map((tap) => ({ ...tap, catatan: null })) }),
  ...(ProgresMateri && { ProgresMateri: { ...ProgresMateri, kendala: null } }),
})

export function show(viewer: Viewer & School, session: Session, withSummary = true) {
  const state = stateOf(session)
  const { reminder_meta = null } = session
  const isMissed = isPlanned(session) && session.status === 'SELESAI'
  const { guru_id, guru_pelaksana_id } = session
  const stand_in = guru_pelaksana_id !== guru_id && viewer.records.get('academic/guru', guru_pelaksana_id)
  return {
    ...session,
    ...state,
    ...distanceOf(viewer.records, session),
    ...(!!viewer.user.isStudent && forStudents(session)),
    status: state.isFinished ? 'SELESAI' : isMissed ? 'TERLEWAT' : state.isUpcoming ? 'TERJADWAL' : session.status,
    is_virtual: isPlanned(session),
    teacherStatus: teacherStatusOf(session),
    ...(stand_in && { guru_pengganti_nama: stand_in.nama_guru }),
    Kelas: brief(viewer, 'academic/kelas', session.kelas_id),
    Mapel: brief(viewer, 'academic/mapel', session.mapel_id),
    Guru: brief(viewer, 'academic/guru', session.guru_id),
    ...(withSummary && { summary: { ...summaryOf(viewer, session), reminder_meta } }),
  }
}

/** Also finds sessions that nobody has changed yet. */
function known(records: Records, id: string) {
  const date = id.match(/\d{4}-\d\d-\d\d$/)?.[0] ?? today()
  return records.get(path, id) ?? sessionsOf(records, date).find((session) => session.id === id)
}
export const read = ({ records, id }: Pick<Call, 'records' | 'id'>) => found(known(records, id))

/** The lesson that is held in a meeting room. Rooms that somebody has opened for a talk have none. */
export const lessonIn = (records: Records, room: string) =>
  room.startsWith(ROOM) ? known(records, room.slice(ROOM.length)) : undefined
