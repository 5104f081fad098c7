import { z } from 'zod'

import { isPresent } from '../../src/attendance/rules.ts'
import { isDay } from '../../src/core/days.ts'
import { studentsOn } from '../academic/seating.ts'
import { tellLessonGroup } from '../communication/whatsapp/outbox.ts'
import { administrators, educators, may, own, staff, withRight, type Viewer } from '../engine/access.ts'
import { action, forbidden, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { addDays, clockHere, momentOf, today, toMinutes, toTime, zoneLabel } from '../engine/clock.ts'
import { embedded, only, paged } from '../engine/resource.ts'
import type { Doc, Records, Row } from '../engine/store.ts'
import { keepPhoto } from '../platform/uploads.ts'
import { suspendedOn } from '../schedule/freeOfLessons.ts'
import { bellOf, lessonsOf } from '../schedule/hours.ts'
import { lessonsOn } from '../seed/bells.ts'
import { chance, skipsLesson } from '../seed/history.ts'
import { dutyStaff, principal } from '../student-affairs/aboutStudents.ts'
import { absenceOf, whoComes } from '../student-affairs/leaveOf.ts'
import { exitFrom } from '../student-affairs/permits.ts'
import { checkSubstitute, tellStandIn } from '../student-affairs/substitutes.ts'
import { dayOf, type School } from './days.ts'
import { isLateInLesson, isTeacherLate } from './lateness.ts'
import { passagesOf } from './passages.ts'
import { schoolDays } from './schoolDays.ts'

const path = 'attendance/sesi-absensi'
const taps = 'attendance/absen-siswa'
const notes = 'attendance/sesi-catatan'
const timetable = 'kurikulum/jadwal-kbm'

export type Session = Row<typeof path>
type Lesson = Row<typeof timetable>

const taughtBy = ({ kelas_id, mapel_id, guru_id }: Lesson) => [kelas_id, mapel_id, guru_id].join()

/** Lessons of one class that follow each other with the same subject and teacher are one session. */
function blocksOf(records: Records, hari: string, date: string, moved: number) {
  const rows = lessonsOf(records, hari, date, moved)
    .filter((row) => bellOf(records, row))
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
function courseOf(id: string, date: string, isOver: boolean) {
  // Only the seeded week has a made-up past. A lesson that somebody has placed is held when somebody opens it.
  const mark = id.startsWith('jadwal-') ? chance(id, date) : Infinity
  if (mark < 760) return { opened: true, guru_status: 'HADIR' }
  if (mark < 860) return { opened: true, guru_status: 'TERLAMBAT' }
  if (mark < 900) return { opened: true, guru_status: 'INVAL' }
  if (mark < 930) return { opened: false, guru_status: 'SAKIT' }
  return { opened: false, guru_status: isOver ? 'ALPA' : 'BELUM_TAP' }
}

/** A session of the timetable on a date, as far as the clock has come. */
function sessionOf(
  records: Records,
  { first, last }: { first: Lesson; last: Lesson },
  date: string,
  moved: number,
  now: string,
): Session {
  const time = (value = '') => toTime(toMinutes(value) + moved)
  const [jam_mulai, jam_selesai] = [time(bellOf(records, first)?.jam_mulai), time(bellOf(records, last)?.jam_selesai)]
  const isBegun = `${date}T${jam_mulai}` <= now
  const isOver = `${date}T${jam_selesai}` <= now
  // The demo teacher opens his present lesson himself.
  const waits = first.guru_id === 'guru-guru' && !isOver
  const hours = { from: jam_mulai, to: jam_selesai }
  const note = records.get(notes, `${first.id}-${date}`)
  const noted = note?.changes.guru_pelaksana_id
  const stand_in = noted ? whoComes(records, noted, date, hours) : undefined
  // What somebody has touched has no made-up course.
  const { opened, guru_status } = courseOf(note ? '' : first.id, date, isOver)
  const absence = absenceOf(records, teacherOf(first), date, hours, opened)
  const lateBy = guru_status === 'TERLAMBAT' ? LATE_AFTER : 0
  const came = toTime(toMinutes(jam_mulai) + (chance(first.id) % 7) + lateBy)
  const isOpened = `${date}T${came}` <= now && opened && !waits && !absence
  const isReplaced = isOpened && guru_status === 'INVAL' && !first.guru_pelaksana_id
  const inval = isReplaced ? substitute(records, first, last, date) : undefined
  return {
    id: isOpened ? `sesi-${first.id}-${date}` : `sched_${first.id}`,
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
    waktu_mulai: momentOf(date, jam_mulai),
    waktu_selesai: momentOf(date, jam_selesai),
    status: isOver ? 'SELESAI' : isOpened ? 'BERLANGSUNG' : 'TERJADWAL',
    guru_status: isOpened || (isBegun && !opened && !waits) ? guru_status : 'BELUM_TAP',
    ...(isOpened && {
      AbsenGuru: [
        {
          status: guru_status,
          waktu_tap: momentOf(date, came),
        },
      ],
      keterangan: `[DIBUKA_GURU] ${text((inval ?? records.get('academic/guru', first.guru_pelaksana_id ?? first.guru_id))?.nama_guru)}`,
      foto_kegiatan: null,
      ...(chance(date, first.id) > 250 && {
        ProgresMateri: {
          judul_materi: 'Pembahasan materi dan latihan',
          pencapaian_persen: 100,
          mode_pelaksanaan: 'TATAP_MUKA',
        },
      }),
    }),
    ...(inval && { guru_pengganti_nama: inval.nama_guru, guru_pelaksana_id: inval.id }),
    ...absence,
    ...note?.changes,
    ...(noted && { guru_pelaksana_id: stand_in?.id ?? null, guru_pengganti_nama: stand_in?.nama_guru ?? null }),
  }
}

/** A seeded teacher without a lesson at that time: one who was added later has no made-up past. */
function substitute(records: Records, first: Lesson, last: Lesson, date: string) {
  const others = records.find('academic/guru', { jenis_ptk: 'PENDIDIK' }).filter(({ id }) => id.startsWith('guru-'))
  const place = chance(first.id, date, 'inval') % others.length
  const isFree = ({ id }: { id: string }) =>
    !records
      .find(timetable, { guru_id: id, hari: first.hari })
      .some(({ slot_index }) => first.slot_index <= slot_index && slot_index <= last.slot_index)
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
      .map((block) => sessionOf(records, block, date, moved, now))
      .filter(isMeant),
  ].sort((a, b) => text(a.waktu_mulai).localeCompare(text(b.waktu_mulai)))
}

export const isPlanned = ({ id }: Doc) => id.startsWith('sched_')

/** What was entered for a student's lesson later than its roll. */
export const backfillOf = (records: Records, siswa_id: string, { tanggal, mapel_id }: Session) =>
  records
    .find('attendance/backfill', { siswa_id, tanggal: text(tanggal), sesi: 'KBM' })
    .find((one) => one.mapel_id === mapel_id)

/** Who sits in the class, and whether he is there. Interns are expected elsewhere. */
function rowsOf(school: School, session: Session) {
  const { records } = school
  const date = text(session.tanggal)
  const start = toMinutes(text(session.waktu_mulai).slice(11, 16))
  const touched = new Map(records.find(taps, { sesi_id: session.id }).map((tap) => [tap.siswa_id, tap]))
  return studentsOn(records, text(session.kelas_id), date).flatMap((siswa) => {
    const { status, note, atWork } = dayOf(school, siswa.id, date)
    if (atWork) return []
    const isHere = isPresent(status)
    const isExcused = !!status && !isHere && status !== 'ALPA'
    const exit = isExcused ? undefined : exitFrom(records, siswa.id, session)
    const isHome = !!exit?.isSentHome
    // In a lesson that has just been opened not everybody is counted yet.
    const waits =
      !isExcused &&
      (!!session.is_new || (isHere && session.status === 'BERLANGSUNG' && chance(siswa.id, session.id) < 250))
    const skips = isHere && !!session.mapel_id && skipsLesson(siswa.id, date, session.slot_mulai)
    const filled = backfillOf(records, siswa.id, session)
    return {
      id: `${session.id}-${siswa.id}`,
      siswa_id: siswa.id,
      siswa_akademik_id: siswa.id,
      kelas_id: session.kelas_id,
      status: isHome
        ? 'IZIN'
        : waits || !status
          ? 'BELUM_TAP'
          : skips
            ? exit
              ? 'IZIN'
              : 'ALPA'
            : isHere
              ? 'HADIR'
              : status,
      waktu_tap:
        isHere && !waits && !skips && !isHome ? momentOf(date, toTime(start + (chance(siswa.id, date) % 9))) : null,
      is_terlambat: false,
      menit_keterlambatan: 0,
      catatan: isExcused ? note : (exit?.note ?? null),
      ...touched.get(siswa.id),
      ...(filled && { status: filled.status, waktu_tap: null }),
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
const EARLY_MS = 15 * 60_000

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
    // Its notes on the class, and on single students, are for their teachers.
    ProgresMateri:
      session.ProgresMateri && viewer.user.isStudent
        ? { ...session.ProgresMateri, kendala: null }
        : session.ProgresMateri,
    status: state.isFinished ? 'SELESAI' : isMissed ? 'TERLEWAT' : state.isUpcoming ? 'TERJADWAL' : session.status,
    is_virtual: isPlanned(session),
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

/** Teachers keep their own sessions, homeroom teachers those of their class. Whoever stands in was asked to. */
const teachersWith = (right: string) => [
  ...withRight(right, own.teacher(), own.homeroom()),
  own.teacher('guru_pelaksana_id'),
  'curriculum.manage',
]
const teachers = teachersWith('attendance.sessions.create')
/** A class officer keeps the students' attendance, and says nothing of the teacher's. */
const keepers = [...teachers, own.officerClass()]
const markers = [...teachersWith('attendance.sessions.update.attendance'), own.officerClass()]
/** They see to it that no class is left alone. */
export const overseers = [...dutyStaff, 'affairs.permits.manage', 'curriculum.manage']
const readers = [staff, own.class(), own.officerClass()]

const ROOM = 'meet-kbm-'
/** The lesson that is held in a meeting room. Rooms that somebody has opened for a talk have none. */
export const lessonIn = (records: Records, room: string) =>
  room.startsWith(ROOM) ? known(records, room.slice(ROOM.length)) : undefined
export const lessonHosts = [own.teacher(), own.teacher('guru_pelaksana_id')]
export const lessonGuests = [own.class(), ...keepers, ...overseers, principal]
/** Why somebody is away concerns the teachers and the class's officer, not the classmates. */
const rollReaders = [educators, 'attendance.reports.view', own.officerClass(), own.student()]

const opening = {
  jadwal_kbm_id: is.id,
  kelas_id: is.id,
  mapel_id: is.id,
  guru_id: is.id,
  tanggal: is.date,
  waktu_mulai: is.date,
  waktu_selesai: is.date,
  mode_penugasan: is.flag,
  ...texts('jenis_kegiatan', 'foto_kegiatan', 'catatan_inval'),
}
const journal = {
  judul_materi: z.string().optional(),
  ...texts('deskripsi', 'kendala', 'mode_pelaksanaan', 'instruksi_tugas', 'file_tugas_url'),
  pencapaian_persen: is.number,
  perangkat_ajar_id: is.id,
  meeting_room_id: is.id,
  referensi_json: is.json,
}
/** A finished session is never opened again, neither by its status nor by a later end. */
const closing = { status: is.oneOf('SELESAI'), ProgresMateri: is.object(journal) }
const tapping = { ...texts('siswa_id', 'siswa_akademik_id', 'rfid', 'status', 'catatan'), waktu_tap: is.date }

export function tell(call: Call, session: Session, event: 'created' | 'updated') {
  const names = [`sesi:${event}:${text(session.guru_id)}`, 'sesi_status_update', 'SESSION_ATTENDANCE_UPDATE']
  for (const name of [...names, event === 'created' ? 'SESI_CREATED' : 'SESI_UPDATED']) tellReaders(call, session, name)
}

/** Another class has nothing to do with a lesson, and its id is the name of its meeting room. */
export const tellReaders = ({ announce }: Pick<Call, 'announce'>, { id, kelas_id }: Session, event: string) =>
  announce(event, { id, kelas_id }, readers)

/** The lesson that a request means. Since the page was read, the timetable may have been made anew. */
function asked(sessions: Session[], { jadwal_kbm_id, kelas_id, mapel_id, guru_id }: CallWith<typeof opening>['body']) {
  const isSame = (one: Session) => one.kelas_id === kelas_id && one.mapel_id === mapel_id && one.guru_id === guru_id
  return (
    sessions.find((one) => one.jadwal_kbm_id === jadwal_kbm_id) ??
    sessions.find((one) => isSame(one) && stateOf(one).isReadyToOpen)
  )
}

const lessonName = (records: Records, { kelas_id, mapel_id, jenis_kegiatan }: Session) =>
  `${text(records.get('academic/kelas', kelas_id)?.nama_kelas)}: ${text(records.get('academic/mapel', mapel_id)?.nama_mapel ?? jenis_kegiatan ?? 'KBM')}`

const minute = (value: unknown) => text(value).slice(0, 16)

function open(call: CallWith<typeof opening>) {
  const { records, body, user } = call
  const date = minute(body.tanggal || body.waktu_mulai).slice(0, 10) || today()
  const lesson = body.jadwal_kbm_id ? asked(sessionsOf(records, date), body) : undefined
  // The page may have been open since yesterday.
  if (body.jadwal_kbm_id && !lesson)
    throw new Refusal(409, 'Pelajaran ini tidak ada pada jadwal hari itu. Muat ulang halaman ini.')
  // Whose lesson it is, the timetable says, not the request.
  const whose = lesson ?? body
  call.allowed(whose)
  if (!body.mode_penugasan && !may(keepers, call, whose)) throw forbidden()
  if (lesson && !isPlanned(lesson)) throw new Refusal(409, 'Sesi ini sudah dibuka.')
  const { foto_kegiatan, mode_penugasan, catatan_inval, ...fields } = body
  const kelas_id = whose.kelas_id
  if (!kelas_id) throw new Refusal(422, 'Kelas wajib dipilih.')
  const officer = user.isStudent ? 'DIBUKA_PETUGAS_KELAS' : 'DIBUKA_GURU'
  // A teacher who has come back after all gives his lesson himself.
  const isOwn = !!user.guru_id && user.guru_id === whose.guru_id
  const guru_pelaksana_id = isOwn ? null : lesson?.guru_pelaksana_id
  // Whoever opens a lesson for its teacher says nothing of where that teacher is.
  let guru_status = lesson?.guru_status ?? 'BELUM_TAP'
  const isEarly = Date.parse(text(lesson?.waktu_mulai ?? fields.waktu_mulai)) - EARLY_MS > Date.now()
  if (mode_penugasan) guru_status = 'PENUGASAN'
  else if (isOwn && !isEarly) guru_status = lesson && isTeacherLate(call, lesson) ? 'TERLAMBAT' : 'HADIR'
  else if (user.guru_id && user.guru_id === guru_pelaksana_id && !isEarly) guru_status = 'INVAL'
  const at = new Date().toISOString()
  const photo = keepPhoto(call, foto_kegiatan)
  const session: Session = {
    ...lesson,
    ...fields,
    ...(lesson && {
      jadwal_kbm_id: lesson.jadwal_kbm_id,
      guru_id: lesson.guru_id,
      guru_pelaksana_id,
      mapel_id: lesson.mapel_id,
      ...(isOwn && { guru_pengganti_nama: null }),
    }),
    // Opened early, it still begins with the bell. No student is late because the teacher was.
    ...(lesson &&
      Date.parse(text(fields.waktu_mulai)) < Date.parse(text(lesson.waktu_mulai)) && {
        waktu_mulai: lesson.waktu_mulai,
      }),
    id: crypto.randomUUID(),
    kelas_id,
    tanggal: date,
    waktu_selesai: text(fields.waktu_selesai) || lesson?.waktu_selesai || momentOf(date, '23:59'),
    status: 'BERLANGSUNG',
    is_new: true,
    guru_status,
    foto_kegiatan: photo,
    catatan: catatan_inval,
    keterangan: `[${officer}] ${user.full_name}`,
    AbsenGuru: [{ status: guru_status, waktu_tap: guru_status === 'BELUM_TAP' ? null : at, foto_bukti: photo }],
    created_by_user_id: user.id,
    created_at: at,
  }
  records.put(path, call.allowed(session))
  tell(call, session, 'created')
  if (stateOf(session).isLive)
    tellLessonGroup(
      records,
      `${lessonName(records, session)} dibuka oleh ${user.full_name} pukul ${clockHere().slice(11)}.`,
    )
  return { data: show(call, session), message: 'Sesi KBM berhasil dibuka.' }
}

/** Keeps a session that was only worked out, so that it can be changed. */
function change(call: Call, changes: Partial<Session> | ((before: Session) => Partial<Session>)) {
  const before = call.allowed(read(call))
  const session = { ...before, ...(typeof changes === 'function' ? changes(before) : changes) }
  if (isPlanned(session)) throw new Refusal(409, 'Sesi KBM belum dibuka.')
  call.records.put(path, session)
  tell(call, session, 'updated')
  return session
}

/** As `change`, also for a lesson that nobody has opened: what is said of that is kept beside the timetable. */
export function annotate(call: Call, changes: Partial<Session>) {
  const session = call.allowed(read(call))
  if (!isPlanned(session)) return change(call, changes)
  const id = noteIdOf(session)
  call.records.put(notes, { id, changes: { ...call.records.get(notes, id)?.changes, ...changes } })
  tell(call, session, 'updated')
  return { ...session, ...changes }
}

const noteIdOf = ({ jadwal_kbm_id, tanggal }: Session) => `${text(jadwal_kbm_id)}-${text(tanggal)}`

/** Its lesson stands in the timetable again, as if nobody had opened it. Whoever was to stand in still is. */
function remove(call: Call) {
  const { records } = call
  const session = read(call)
  if (isPlanned(session)) throw new Refusal(409, 'Sesi KBM belum dibuka.')
  for (const { id } of records.find(taps, { sesi_id: session.id })) records.remove(taps, id)
  records.remove(path, session.id)
  const { guru_pelaksana_id, guru_pengganti_nama } = session
  const id = noteIdOf(session)
  const changes = {
    ...(guru_pelaksana_id && { guru_pelaksana_id, guru_pengganti_nama }),
    ...records.get(notes, id)?.changes,
  }
  if (session.jadwal_kbm_id) records.put(notes, { id, changes })
  tell(call, session, 'updated')
  return { message: 'Sesi berhasil dihapus.' }
}

/** Somebody else may have opened a lesson before its teacher came. Whoever then keeps its roll or journal is there. */
const arrivalOf =
  ({ user: { guru_id } }: Call) =>
  (session: Session): Partial<Session> => {
    const { isFinished, isUpcoming } = stateOf(session)
    const isAwaited = !!guru_id && guru_id === teacherOf(session) && session.guru_status === 'BELUM_TAP'
    if (!isAwaited || isFinished || isUpcoming) return {}
    const status = guru_id === session.guru_id ? 'HADIR' : 'INVAL'
    const waktu_tap = new Date().toISOString()
    return { guru_status: status, AbsenGuru: [{ ...session.AbsenGuru?.[0], status, waktu_tap }] }
  }

const teacherStatus = { status: required(is.text), catatan: is.text, waktu_tap: is.date, guru_inval_id: is.id }

function setTeacherStatus(call: CallWith<typeof teacherStatus>) {
  const { status, waktu_tap = null, catatan = null, guru_inval_id } = call.body
  const before = read(call)
  // A substitute gets the keys to the lesson. An empty choice takes them back.
  if (guru_inval_id !== undefined && !may(overseers, call)) throw forbidden()
  const inval = guru_inval_id ? found(call.records.get('academic/guru', guru_inval_id)) : undefined
  const isBack = !inval && isPresent(status) && call.params.guru === before.guru_id
  const isAlone = guru_inval_id === null || isBack
  const isNew = !!inval && inval.id !== before.guru_pelaksana_id
  if (isNew) checkSubstitute(call.records, inval, before, sessionsOf(call.records, text(before.tanggal)))
  const session = annotate(call, {
    guru_status: status,
    guru_catatan: catatan,
    AbsenGuru: [{ ...before.AbsenGuru?.[0], status, waktu_tap, catatan }],
    ...(inval && { guru_pelaksana_id: inval.id, guru_pengganti_nama: inval.nama_guru }),
    ...(isAlone && { guru_pelaksana_id: null, guru_pengganti_nama: null }),
  })
  const start = clockHere(text(session.waktu_mulai)).slice(11).replace(':', '.')
  if (isNew) tellStandIn(call, session, inval, `${start} ${zoneLabel()}`)
  tellReaders(call, session, 'absen_guru_update')
  return { data: show(call, session) }
}

/** The days that a query names: one, or at most a month's up to today. */
function daysAsked({ tanggal = today(), tanggal_mulai, tanggal_selesai = today() }: Call['query']) {
  if (!isDay((tanggal_mulai ?? tanggal).slice(0, 10))) throw new Refusal(422, 'Tanggal tidak valid.')
  if (!tanggal_mulai) return [tanggal.slice(0, 10)]
  return Array.from({ length: 31 }, (_, n) => addDays(tanggal_mulai, n)).filter((date) => date <= tanggal_selesai)
}

function tapStudent(call: CallWith<typeof tapping>) {
  const { records, body, user } = call
  const session = change(call, arrivalOf(call))
  if (stateOf(session).isFinished) throw new Refusal(409, 'Sesi KBM telah selesai. Presensi sudah ditutup.')
  if (stateOf(session).isUpcoming) throw new Refusal(409, 'Sesi KBM belum dimulai.')
  const { siswa_id, siswa_akademik_id, rfid, status = 'HADIR', waktu_tap, catatan } = body
  const code = text(siswa_akademik_id || siswa_id || rfid)
  const siswa = records
    .find('academic/siswa', { kelas_id: session.kelas_id })
    .find(({ id, nis, nisn, no_rfid }) => [id, nis, nisn, no_rfid].includes(code))
  if (!siswa) throw new Refusal(422, 'Siswa tidak terdaftar di kelas ini.')
  const before = rowsOf(call, session).find((row) => row.siswa_id === siswa.id)
  // A second scan would make a punctual student late, and cost a late one his points twice.
  if (rfid && before?.status === 'HADIR') throw new Refusal(409, `${text(siswa.nama_siswa)} sudah tercatat hadir.`)
  const stored = records.get(taps, `${session.id}-${siswa.id}`)
  // A classmate takes back what he has entered himself, and nobody's letter.
  const isExcused = ['SAKIT', 'IZIN', 'DISPEN'].includes(text(before?.status)) && stored?.petugas_id !== user.id
  if (user.isStudent && isExcused && status !== before?.status)
    throw new Refusal(409, `${text(siswa.nama_siswa)} sudah berketerangan. Hanya guru yang dapat mengubahnya.`)
  // A lesson that was entered afterwards is marked afterwards.
  const now = Math.min(Date.now(), Date.parse(text(session.waktu_selesai)))
  const minutes = Math.floor((now - Date.parse(text(session.waktu_mulai))) / 60_000)
  const isEnteredLater = Date.parse(text(session.created_at)) > Date.parse(text(session.waktu_selesai))
  const isLateScan = !!rfid && status === 'HADIR' && !isEnteredLater && isLateInLesson(call, minutes)
  const isLate = status === 'TERLAMBAT' || isLateScan
  const came = isLate || status === 'HADIR' ? waktu_tap || new Date(now).toISOString() : null
  const terlambat_di_gerbang =
    isLate &&
    passagesOf(records, { orang_id: siswa.id, tanggal: text(session.tanggal) }).some(
      ({ arah, status, waktu }) =>
        arah === 'GERBANG_DATANG' &&
        status === 'TERLAMBAT' &&
        Date.parse(text(waktu)) >= Date.parse(text(session.waktu_mulai)),
    )
  const tap = {
    id: `${session.id}-${siswa.id}`,
    sesi_id: session.id,
    siswa_id: siswa.id,
    status: isLate ? 'HADIR' : status,
    is_terlambat: isLate,
    menit_keterlambatan: isLate ? Math.max(0, minutes) : 0,
    waktu_tap: came,
    original_waktu_tap: stored?.original_waktu_tap ?? before?.waktu_tap ?? came,
    petugas_id: user.id,
    catatan: catatan ?? null,
  }
  records.put(taps, tap)
  const filled = backfillOf(records, siswa.id, session)
  if (filled) records.remove('attendance/backfill', filled.id)
  call.announce(
    'attendance_update',
    { sesi_id: session.id, kelas_id: session.kelas_id, siswa_id: siswa.id },
    rollReaders,
  )
  return {
    data: { ...tap, status: isLate ? 'TERLAMBAT' : status, terlambat_di_gerbang },
    message: isLate
      ? `${text(siswa.nama_siswa)} terlambat ${tap.menit_keterlambatan} menit.`
      : `Presensi ${text(siswa.nama_siswa)} berhasil dicatat.`,
  }
}

export const sessions: Family = {
  actions: [
    {
      method: 'get',
      path,
      who: readers,
      run: (call) => {
        const { records, query } = call
        const { guru_id, kelas_id, allowedKelasIds, include_scheduled, summary, limit = '100' } = query
        const allowed = allowedKelasIds?.split(',').filter(Boolean)
        const rows = call
          .onlyAllowed(daysAsked(query).flatMap((date) => sessionsOf(records, date)))
          .filter((session) => include_scheduled === 'true' || !isPlanned(session))
          .filter((session) => !guru_id || [session.guru_id, session.guru_pelaksana_id].includes(guru_id))
          .filter((session) => !kelas_id || session.kelas_id === kelas_id)
          .filter((session) => !allowed?.length || allowed.includes(text(session.kelas_id)))
        return paged({ ...query, limit }, rows, (session) => show(call, session, summary === 'true'))
      },
    },
    action({ method: 'post', path, who: [...keepers, ...overseers], body: opening, run: open }),
    { method: 'delete', path: `${path}/:id`, who: administrators, run: remove },
    {
      method: 'get',
      path: `${path}/:id`,
      who: readers,
      run: (call) => ({ data: show(call, call.allowed(read(call))) }),
    },
    action({
      method: 'put',
      path: `${path}/:id`,
      who: keepers,
      body: closing,
      run: (call) => {
        // A class officer keeps the roll; the journal is the teacher's word.
        if (call.user.isStudent && call.body.ProgresMateri) throw forbidden()
        const session = change(call, (before) => ({ ...arrivalOf(call)(before), ...call.body }))
        return { data: show(call, session), message: 'Sesi KBM berhasil diperbarui.' }
      },
    }),
    {
      method: 'get',
      path: `${path}/:id/attendance`,
      who: rollReaders,
      run: (call) => {
        const session = read(call)
        const rows = call.onlyAllowed(isPlanned(session) ? [] : rowsOf(call, session))
        return { data: rows.map((row) => ({ ...row, Siswa: embedded(call, 'academic/siswa', row.siswa_id) })) }
      },
    },
    action({ method: 'post', path: `${path}/:id/tap-siswa`, who: markers, body: tapping, run: tapStudent }),
    action({
      method: 'patch',
      path: `${path}/:id/absen-guru/:guru`,
      who: [...teachers, ...overseers],
      body: teacherStatus,
      run: setTeacherStatus,
    }),
  ],
}
