import { z } from 'zod'

import { isPresent } from '../../src/attendance/rules.ts'
import { isDay } from '../../src/core/days.ts'
import { semesterOn, studentsOn } from '../academic/seating.ts'
import { tellLessonGroup } from '../communication/whatsapp/outbox.ts'
import { administrators, educators, may, own, staff, withRight } from '../engine/access.ts'
import { action, forbidden, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { clockHere, momentOf, today, zoneLabel } from '../engine/clock.ts'
import { embedded, paged } from '../engine/resource.ts'
import type { Doc, Records } from '../engine/store.ts'
import { keepPhoto } from '../platform/uploads.ts'
import { dutyStaff, principal } from '../student-affairs/aboutStudents.ts'
import { selfieCards } from '../student-affairs/activityTaps.ts'
import { checkSubstitute, tellStandIn } from '../student-affairs/substitutes.ts'
import { isLateInLesson, isTeacherLate } from './lateness.ts'
import { passagesOf } from './passages.ts'
import {
  type Session,
  teacherOf,
  teacherStatusOf,
  sessionsOf,
  isPlanned,
  isAway,
  backfillOf,
  stateOf,
  show,
  read,
  rowsOf,
  EARLY_MS,
} from './sessionsOfDay.ts'

const path = 'attendance/sesi-absensi'
const taps = 'attendance/absen-siswa'
const notes = 'attendance/sesi-catatan'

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
function asked(sessions: Session[], { body }: CallWith<typeof opening>) {
  const { jadwal_kbm_id, kelas_id, mapel_id, guru_id } = body
  const isSame = (one: Session) => one.kelas_id === kelas_id && one.mapel_id === mapel_id && one.guru_id === guru_id
  return (
    sessions.find((one) => one.jadwal_kbm_id === jadwal_kbm_id) ??
    sessions.find((one) => isSame(one) && stateOf(one).isReadyToOpen)
  )
}

/**
 * The lesson that somebody enters by hand, perhaps days later. Without this it would stand in the timetable as missed,
 * and beside it as held. Who is none of its teachers has stood in, if he took most of it and its teacher had not come.
 */
function entered(sessions: Session[], call: CallWith<typeof opening>): Session | undefined {
  const { body } = call
  const { jenis_kegiatan, kelas_id, mapel_id, guru_id, waktu_mulai, waktu_selesai } = body
  if (jenis_kegiatan !== 'KBM' || !(mapel_id || guru_id)) return undefined
  const at = (moment?: string | null) => Date.parse(text(moment))
  const shared = (one: Session) =>
    Math.min(at(one.waktu_selesai), at(waktu_selesai)) - Math.max(at(one.waktu_mulai), at(waktu_mulai))
  const lessons = sessions
    .filter((one) => one.kelas_id === kelas_id && (!mapel_id || one.mapel_id === mapel_id) && shared(one) > 0)
    .toSorted((a, b) => shared(b) - shared(a))
  const lengthOf = (one: { waktu_mulai?: string | null; waktu_selesai?: string | null }) =>
    at(one.waktu_selesai) - at(one.waktu_mulai)
  const isMost = (one: Session) => 2 * shared(one) >= Math.min(lengthOf(one), lengthOf(body))
  const own = lessons.filter((one) => !guru_id || [one.guru_id, one.guru_pelaksana_id].includes(guru_id))
  if (own.length) return own.find((one) => !stateOf(one).isFinished) ?? own.find(isMost)
  // Nobody waits for a teacher who is known to be away, unless somebody was asked to stand in.
  const isMissed = (one: Session) =>
    at(one.waktu_selesai) < Date.now() || isTeacherLate(call, one) || (isAway(one) && !one.guru_pelaksana_id)
  const missed = lessons.find((one) => isPlanned(one) && isMissed(one) && isMost(one))
  return missed && { ...missed, guru_pelaksana_id: guru_id, guru_status: 'INVAL', is_adhoc: true }
}

const lessonName = (records: Records, { kelas_id, mapel_id, jenis_kegiatan }: Session) =>
  `${text(records.get('academic/kelas', kelas_id)?.nama_kelas)}: ${text(records.get('academic/mapel', mapel_id)?.nama_mapel ?? jenis_kegiatan ?? 'KBM')}`

/**
 * A lesson that ended by itself before its teacher had taken the roll. Entered once more it is the same lesson, or its
 * hours would count twice. What somebody has closed stays closed.
 */
function takeRollLater(call: Call, lesson: Session) {
  if (lesson.status === 'SELESAI' || call.user.isStudent)
    throw new Refusal(409, 'Pelajaran ini sudah tercatat, dan presensinya sudah ditutup.')
  const session = { ...lesson, created_at: new Date().toISOString() }
  call.records.put(path, session)
  tell(call, session, 'updated')
  return { data: show(call, session), message: 'Presensi sesi ini dibuka kembali.' }
}

const minute = (value: unknown) => text(value).slice(0, 16)

/**
 * Whoever came to an activity of the day, such as the ceremony, is not late for the first lesson that he gives; nor is he
 * for the second of two classes that he teaches together.
 */
function isPardoned(records: Records, { guru_id, tanggal, waktu_mulai, slot_mulai }: Session) {
  const date = text(tanggal)
  const own = sessionsOf(records, date, guru_id)
  const isThere = (one: Session) => !isPlanned(one) && one.guru_status === 'HADIR'
  if (slot_mulai && own.some((one) => isThere(one) && one.slot_mulai === slot_mulai)) return true
  const came = records
    .find('attendance/absen-kegiatan', { orang_id: text(guru_id), tipe: 'GURU' })
    .some(({ sesi_id, status }) => sesi_id.endsWith(`@${date}`) && status === 'HADIR')
  return came && !own.some((one) => text(one.waktu_mulai) < text(waktu_mulai))
}

/** What the opening of a lesson tells of its teacher. */
function statusOnOpening(call: CallWith<typeof opening>, lesson: Session | undefined, isOwn: boolean) {
  const { records, body, user } = call
  if (body.mode_penugasan) return 'PENUGASAN'
  const isEarly = Date.parse(text(lesson?.waktu_mulai ?? body.waktu_mulai)) - EARLY_MS > Date.now()
  if (isOwn && !isEarly) {
    // What is entered later does not tell when he came.
    const isOver = Date.parse(text(lesson?.waktu_selesai)) < Date.now()
    const isLate = lesson && !isOver && isTeacherLate(call, lesson) && !isPardoned(records, lesson)
    return isLate ? 'TERLAMBAT' : 'HADIR'
  }
  if (!isOwn && !isEarly && user.guru_id && user.guru_id === lesson?.guru_pelaksana_id) return 'INVAL'
  // Whoever opens a lesson for its teacher says nothing of where that teacher is. It only counted as missed until now.
  const isOnlyMissed = lesson?.guru_status === 'ALPA' && !lesson.AbsenGuru
  return (!isOnlyMissed && lesson?.guru_status) || 'BELUM_TAP'
}

function open(call: CallWith<typeof opening>) {
  const { records, body, user } = call
  const date = minute(body.tanggal || body.waktu_mulai).slice(0, 10) || today()
  const lesson = (body.jadwal_kbm_id ? asked : entered)(sessionsOf(records, date), call)
  // The page may have been open since yesterday.
  if (body.jadwal_kbm_id && !lesson)
    throw new Refusal(409, 'Pelajaran ini tidak ada pada jadwal hari itu. Muat ulang halaman ini.')
  // Whose lesson it is, the timetable says, not the request.
  const whose = lesson ?? body
  call.allowed(whose)
  if (!body.mode_penugasan && !may(keepers, call, whose)) throw forbidden()
  if (lesson && !isPlanned(lesson)) {
    if (body.jadwal_kbm_id || !stateOf(lesson).isFinished) throw new Refusal(409, 'Sesi ini sudah dibuka.')
    return takeRollLater(call, lesson)
  }
  const { foto_kegiatan, mode_penugasan: _, catatan_inval, ...fields } = body
  const kelas_id = whose.kelas_id
  if (!kelas_id) throw new Refusal(422, 'Kelas wajib dipilih.')
  const officer = user.isStudent ? 'DIBUKA_PETUGAS_KELAS' : 'DIBUKA_GURU'
  // A teacher who has come back after all gives his lesson himself, unless he enters it for whoever stood in.
  const isForAnother = !body.jadwal_kbm_id && !!body.guru_id && body.guru_id !== user.guru_id
  const isOwn = !!user.guru_id && user.guru_id === whose.guru_id && !isForAnother
  const guru_status = statusOnOpening(call, lesson, isOwn)
  // Its officer also opens the lesson of a teacher who is ill, or away with others.
  const isThere = isPresent(guru_status) || guru_status === 'INVAL'
  const at = new Date().toISOString()
  const photo = keepPhoto(call, foto_kegiatan)
  const session: Session = {
    ...lesson,
    ...fields,
    ...(lesson && {
      jadwal_kbm_id: lesson.jadwal_kbm_id,
      guru_id: lesson.guru_id,
      guru_pelaksana_id: isOwn ? null : lesson.guru_pelaksana_id,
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
    semester_id: lesson?.semester_id ?? semesterOn(records, date)?.id,
    tanggal: date,
    waktu_selesai: text(fields.waktu_selesai) || lesson?.waktu_selesai || momentOf(date, '23:59'),
    status: 'BERLANGSUNG',
    is_new: true,
    guru_status,
    foto_kegiatan: photo,
    catatan: catatan_inval,
    keterangan: `[${officer}] ${user.full_name}`,
    AbsenGuru: [{ status: guru_status, waktu_tap: isThere ? at : null, foto_bukti: photo }],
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

/**
 * Its lesson stands in the timetable again, as if nobody had opened it. Whoever was asked to stand in still is; who only
 * entered it as his own is not.
 */
function remove(call: Call) {
  const { records } = call
  const session = read(call)
  if (isPlanned(session)) throw new Refusal(409, 'Sesi KBM belum dibuka.')
  for (const { id } of records.find(taps, { sesi_id: session.id })) records.remove(taps, id)
  records.remove(path, session.id)
  const { guru_pelaksana_id, guru_pengganti_nama, is_adhoc } = session
  const id = noteIdOf(session)
  const changes = {
    ...(guru_pelaksana_id && !is_adhoc && { guru_pelaksana_id, guru_pengganti_nama }),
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
    const isAwaited = !!guru_id && guru_id === teacherOf(session) && teacherStatusOf(session) === 'BELUM_TAP'
    if (!isAwaited || isFinished || isUpcoming) return {}
    const status = guru_id === session.guru_id ? 'HADIR' : 'INVAL'
    const waktu_tap = new Date().toISOString()
    return { guru_status: status, AbsenGuru: [{ ...session.AbsenGuru?.[0], status, waktu_tap }] }
  }

const teacherStatus = { status: required(is.text), catatan: is.text, waktu_tap: is.date, guru_inval_id: is.id }

function setTeacherStatus(call: CallWith<typeof teacherStatus>) {
  const before = read(call)
  const { status, catatan = null, guru_inval_id } = call.body
  // A substitute gets the keys to the lesson. An empty choice takes them back.
  if (guru_inval_id !== undefined && !may(overseers, call)) throw forbidden()
  const inval = guru_inval_id ? found(call.records.get('academic/guru', guru_inval_id)) : undefined
  const isOfOwner = call.params.guru === before.guru_id
  const isBack = !inval && isPresent(status) && isOfOwner
  const isAlone = guru_inval_id === null || isBack
  const isNew = !!inval && inval.id !== before.guru_pelaksana_id
  // Who is only said to have come in time, or late, came when he came. So did his substitute, whatever is said of him.
  const isSame = isPresent(status) && isPresent(before.guru_status)
  const staysIn = isOfOwner && !!before.guru_pelaksana_id && !isNew && !isAlone
  const { waktu_tap = ((isSame || staysIn) && before.AbsenGuru?.[0]?.waktu_tap) || null } = call.body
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

function dayAsked({ tanggal = today() }: Call['query']) {
  const day = tanggal.slice(0, 10)
  if (!isDay(day)) throw new Refusal(422, 'Tanggal tidak valid.')
  return day
}

/** When a student whose attendance is taken came to the lesson, if he did, and how late. */
function arrivalInLesson(call: CallWith<typeof tapping>, { created_at, waktu_mulai, waktu_selesai }: Session) {
  const { rfid, status = 'HADIR', waktu_tap } = call.body
  const [start, end] = [Date.parse(text(waktu_mulai)), Date.parse(text(waktu_selesai))]
  // A lesson that was entered afterwards is marked afterwards, which says nothing of when its students came.
  const isEnteredLater = Date.parse(text(created_at)) > end
  const now = Math.min(Date.now(), end)
  const minutes = Math.floor((now - start) / 60_000)
  const isLateScan = !!rfid && status === 'HADIR' && !isEnteredLater && isLateInLesson(call, minutes)
  const isLate = status === 'TERLAMBAT' || isLateScan
  const came = isLate || status === 'HADIR' ? (!isEnteredLater && waktu_tap) || new Date(now).toISOString() : null
  return { isLate, minutes: isLate ? Math.max(0, minutes) : 0, came }
}

/** The gate explains a late student whom it let in only after the lesson had begun. */
const wasLateAtGate = (records: Records, orang_id: string, { tanggal, waktu_mulai }: Session) =>
  passagesOf(records, { orang_id, tanggal: text(tanggal) }).some(
    ({ arah, status, waktu }) =>
      arah === 'GERBANG_DATANG' && status === 'TERLAMBAT' && Date.parse(text(waktu)) >= Date.parse(text(waktu_mulai)),
  )

function tapStudent(call: CallWith<typeof tapping>) {
  const { records, body, user } = call
  const session = change(call, arrivalOf(call))
  if (stateOf(session).isFinished) throw new Refusal(409, 'Sesi KBM telah selesai. Presensi sudah ditutup.')
  if (stateOf(session).isUpcoming) throw new Refusal(409, 'Sesi KBM belum dimulai.')
  const { siswa_id, siswa_akademik_id, rfid, status = 'HADIR', catatan } = body
  const code = text(siswa_akademik_id || siswa_id || rfid)
  // Those whom the lesson's list has: a lesson may be entered days later.
  const siswa = studentsOn(records, text(session.kelas_id), text(session.tanggal)).find(({ id, nis, nisn, no_rfid }) =>
    [id, nis, nisn, no_rfid].includes(code),
  )
  if (!siswa) throw new Refusal(422, 'Siswa tidak terdaftar di kelas ini.')
  const before = rowsOf(call, session).find((row) => row.siswa_id === siswa.id)
  // A second scan would make a punctual student late, and cost a late one his points twice.
  if (rfid && before?.status === 'HADIR') throw new Refusal(409, `${text(siswa.nama_siswa)} sudah tercatat hadir.`)
  const stored = records.get(taps, `${session.id}-${siswa.id}`)
  // A classmate takes back what he has entered himself, and nobody's letter.
  const isExcused = ['SAKIT', 'IZIN', 'DISPEN'].includes(text(before?.status)) && stored?.petugas_id !== user.id
  if (user.isStudent && isExcused && status !== before?.status)
    throw new Refusal(409, `${text(siswa.nama_siswa)} sudah berketerangan. Hanya guru yang dapat mengubahnya.`)
  const { isLate, minutes, came } = arrivalInLesson(call, session)
  const tap = {
    id: `${session.id}-${siswa.id}`,
    sesi_id: session.id,
    siswa_id: siswa.id,
    status: isLate ? 'HADIR' : status,
    is_terlambat: isLate,
    menit_keterlambatan: minutes,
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
    data: {
      ...tap,
      status: isLate ? 'TERLAMBAT' : status,
      terlambat_di_gerbang: isLate && wasLateAtGate(records, siswa.id, session),
    },
    message: isLate
      ? `${text(siswa.nama_siswa)} terlambat ${minutes} menit.`
      : `Presensi ${text(siswa.nama_siswa)} berhasil dicatat.`,
  }
}

const byStart = (a: Doc, b: Doc) => Date.parse(text(a.waktu_mulai)) - Date.parse(text(b.waktu_mulai))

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
          .onlyAllowed(sessionsOf(records, dayAsked(query)))
          .filter((session) => include_scheduled === 'true' || !isPlanned(session))
          .filter((session) => !guru_id || [session.guru_id, session.guru_pelaksana_id].includes(guru_id))
          .filter((session) => !kelas_id || session.kelas_id === kelas_id)
          .filter((session) => !allowed?.length || allowed.includes(text(session.kelas_id)))
        const answer = paged({ ...query, limit }, rows, (session) => show(call, session, summary === 'true'))
        // A teacher's own day has his activities, too.
        const isOwnDay = guru_id && guru_id === call.user.guru_id && dayAsked(query) === today()
        const cards = isOwnDay && include_scheduled === 'true' ? selfieCards(records, guru_id) : []
        return cards.length ? { ...answer, data: [...cards, ...(answer.data as Doc[])].toSorted(byStart) } : answer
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
      // Office staff may have been given a lesson, too.
      who: [...rollReaders, ...lessonHosts],
      run: (call) => {
        const session = read(call)
        const all = isPlanned(session) ? [] : rowsOf(call, session)
        const rows = call.onlyAllowed([session]).length ? all : call.onlyAllowed(all)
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
