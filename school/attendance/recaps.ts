/*
 * Answers GET requests for attendance summaries: a class by month, a subject by month or semester,
 * the teachers of one day, one student's month or day, and a ranking by points. A handler reads
 * the asked period from the call, gathers the people, and lets `countsOf` or the session helpers
 * turn their days and lessons into numbers. The class and subject recaps share `rosterThen`,
 * `inClass` and `recapRow`, so a student who changed class is counted in a class just for the days
 * on which he sat there. The family at the end ties handlers to paths and to those who may ask.
 */
import {
  attendanceLetters,
  isPresent,
  type AttendanceRecapRow,
  type AttendanceStatus,
} from '../../src/attendance/rules.ts'
import { addMonths, daysOfMonth } from '../../src/core/days.ts'
import { classOn, placeInTime, semesterOfMonth, semesterOn, studentsIn, studentsOn } from '../academic/seating.ts'
import { own, students } from '../engine/access.ts'
import { found, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { addDays, today } from '../engine/clock.ts'
import type { Row } from '../engine/store.ts'
import { teachersSince } from '../teachers/active.ts'
import { askedDate, askedMonth } from './asked.ts'
import { lessonsOfClass, worstOf } from './attendedLessons.ts'
import { countsOf, dayOf, daysOf, monthOf } from './days.ts'
import { dayAnswer, monthAnswer } from './own.ts'
import { passagesOf } from './passages.ts'
import { homeroomTeacherOf, rosterOf, teachersOfClass } from './roster.ts'
import { hoursOf, isGiven, sessionsOf, teacherOf } from './sessionsOfDay.ts'

const path = 'attendance/rekap'
/**
 * Sorts names by Indonesian collation instead of by character code, so that capitals and small
 * letters do not split the list.
 */
const byName = new Intl.Collator('id')
const reporters = 'attendance.reports.view'

/** Who may follow one student's attendance. */
export const followers = [reporters, teachersOfClass, own.student()]

/** The student that an address names. A student is always answered about himself. */
export function followed({ records, user, id, allowed }: Call) {
  // The signed-in student's own id wins over the one in the address, so a student who asks for
  // somebody else still gets himself.
  const siswa = found(records.get('academic/siswa', user.siswa_id ?? id))
  // The rule of `teachersOfClass` reads `kelas_id`, so the class must come from the student's
  // record. No subject is passed, so teaching any subject there is enough.
  allowed({ siswa_id: siswa.id, kelas_id: siswa.kelas_id })
  return siswa
}

type Marked = { date: string; status: AttendanceStatus | null }

/**
 * `counted` and `days` are separate because the subject recap counts lessons but shows one letter
 * a day.
 */
function recapRow(
  { id, nama_siswa, nis }: Row<'academic/siswa'>,
  counted: Pick<Marked, 'status'>[],
  days: Marked[],
): AttendanceRecapRow {
  // DISPEN is taken out of the counts here, while its letter can still stand in `dailyMap`.
  const { DISPEN: _, ...counts } = countsOf(counted)
  // The key is the day of the month: '2026-10-06' gives 6. A day without a status yields nothing.
  // Days of two months would overwrite each other, so pass those of one month.
  const letters = days.flatMap(({ date, status }) =>
    status ? [[Number(date.slice(8)), attendanceLetters[status]]] : [],
  )
  return { siswa_id: id, nama_siswa, nis: nis ?? '', ...counts, dailyMap: Object.fromEntries(letters) }
}

/** Who sat in the class on some of these days, which lie in the semester that is named or in that of a month. */
function rosterThen(
  { records, id }: Call,
  dates: string[],
  semester = semesterOfMonth(records, dates[0]!.slice(0, 7)),
) {
  // In a month in which one semester gives way to another, just the days of the wanted one remain.
  // Future days drop out, since nobody has sat in them yet.
  const past = dates.filter((date) => date <= today() && semesterOn(records, date)?.id === semester?.id)
  const last = past.at(-1)
  // With no such day behind us there is no seating by date to read, so the semester's students are
  // taken, or today's roster when there is no semester.
  if (!last) return semester ? studentsIn(records, id, semester) : rosterOf(records, id)
  // The map keeps one entry per student, however many of the days he sat here.
  const seated = new Map(past.flatMap((date) => studentsOn(records, id, date)).map((siswa) => [siswa.id, siswa]))
  return [...seated.values()]
    .filter(({ tanggal_masuk }) => text(tanggal_masuk).slice(0, 10) <= last)
    .sort((a, b) => byName.compare(a.nama_siswa, b.nama_siswa))
}

/** What somebody did while he sat in another class is counted there. */
const inClass =
  ({ records, id }: Call, siswa: Row<'academic/siswa'>) =>
  ({ date }: { date: string }) =>
    classOn(records, siswa, date)?.id === id

function classRecap(call: Call) {
  const { records, id } = call
  const month = askedMonth(call)
  found(records.get('academic/kelas', id))
  const data = rosterThen(call, daysOfMonth(month)).map((siswa) => {
    // The days are filtered before they are counted, so the counts and the letters of a row rest
    // on the same days.
    const days = monthOf(call, siswa.id, month).filter(inClass(call, siswa))
    return recapRow(siswa, days, days)
  })
  return { data, wali_kelas: homeroomTeacherOf(records, id, semesterOfMonth(records, month)) }
}

/**
 * The days from the first of a semester to its last, and what is recorded in the holidays until another semester
 * begins.
 */
export function datesOfSemester(records: Call['records'], semester: Row<'academic/semester'>) {
  // Cut to ten characters, ISO dates can be compared and sorted as plain strings below.
  const [from, last] = [text(semester.tanggal_mulai).slice(0, 10), text(semester.tanggal_selesai).slice(0, 10)]
  // Another begins on its first day by the calendar, or after the day on which it was put to work. Earlier years' never were.
  const [next = ''] = records
    .find('academic/semester')
    .filter((one) => placeInTime(records, one) > placeInTime(records, semester))
    .flatMap(({ tanggal_mulai: first, begun_on }) => [first ? addDays(first.slice(0, 10), -1) : [], begun_on ?? []])
    .flat()
    .sort()
  // Sorting two dates and taking the second gives the later one. If the active semester ends on
  // 2026-12-18 and today is 2026-12-22, the range runs to the 22nd; on 2026-10-06 it still runs to
  // the 18th.
  const to = [last, semester.is_active ? today() : next].sort()[1]!
  if (!from || !last) throw new Refusal(422, 'Tanggal mulai dan selesai semester belum diisi.')
  // Twelve months from the first one are laid out, then trimmed by the filter: a start in 2026-07
  // reaches to 2027-06 at most.
  const months = Array.from({ length: 12 }, (_, n) => addMonths(from.slice(0, 7), n))
  return months.flatMap(daysOfMonth).filter((date) => from <= date && date <= to)
}

/** Counts lessons, not days: over a month, or with `semester_id` over a semester. */
function subjectRecap(call: Call) {
  const { records, id, params, query } = call
  // With the subject named, `teachersOfClass` looks for an assignment in this subject, not just in
  // this class.
  call.allowed({ kelas_id: id, mapel_id: params.mapel })
  const semester = query.semester_id ? found(records.get('academic/semester', query.semester_id)) : undefined
  const month = askedMonth(call)
  const dates = semester ? datesOfSemester(records, semester) : daysOfMonth(month)
  const lessonsOf = lessonsOfClass(call, id)
  const data = rosterThen(call, dates, semester).map((siswa) => {
    const days = daysOf(call, siswa.id, dates)
      .filter(inClass(call, siswa))
      .map((day) => ({
        date: day.date,
        lessons: lessonsOf(siswa.id, day).filter(({ mapel_id }) => mapel_id === params.mapel),
      }))
    // Over a semester, 5 August and 5 September would share the key 5, so no letters are made.
    // Within a month the worst lesson gives the day its letter, and a day without one stays blank.
    const letters = semester
      ? []
      : days.map(({ date, lessons }) => ({ date, status: worstOf(lessons)?.status ?? null }))
    return recapRow(
      siswa,
      days.flatMap(({ lessons }) => lessons),
      letters,
    )
  })
  return { data }
}

function teachersDay(call: Call) {
  const date = askedDate(call)
  // Sessions without a subject, such as activities, add no teaching hours.
  const held = sessionsOf(call.records, date).filter((session) => isGiven(session) && session.mapel_id)
  const teaching = new Set(held.map(teacherOf))
  // Who has left the school since was there when he came through the gate. Office staff stand in for teachers, too.
  const present = new Set(passagesOf(call.records, { tanggal: date }).map(({ orang_id }) => orang_id))
  const active = new Set(teachersSince(call.records, date).map(({ id }) => id))
  const data = call.records
    .find('academic/guru')
    .filter(
      ({ id, jenis_ptk }) =>
        active.has(id) || teaching.has(id) || (jenis_ptk !== 'TENAGA_KEPENDIDIKAN' && present.has(id)),
    )
    .toSorted((a, b) => text(a.nama_guru).localeCompare(text(b.nama_guru)))
    .map(({ id, nama_guru, nip }) => {
      // Without a status the hours count. With one that `isPresent` rejects, just the sessions
      // marked `is_new` still do.
      const { status, arrived, left, note } = dayOf(call, id, date)
      // Made-up lessons know nothing of who stayed away.
      const total_jp = held
        .filter((session) => session.is_new || !status || isPresent(status))
        .filter((session) => teacherOf(session) === id)
        .reduce((sum, session) => sum + hoursOf(call.records, session), 0)
      return { guru_id: id, nama_guru, nip, status, jam_masuk: arrived, jam_pulang: left, keterangan: note, total_jp }
    })
  return { data }
}

/** The students of the own class, major or school by this month's points. */
function studentStandings(call: Call) {
  const { records, user, query } = call
  const month = askedMonth(call)
  const mine = records.get('academic/kelas', records.get('academic/siswa', user.siswa_id)?.kelas_id)
  // JURUSAN falls back to the own class when that class has no major.
  const isNear = (kelas: Row<'academic/kelas'>) =>
    query.scope === 'JURUSAN' && mine?.jurusan_id ? kelas.jurusan_id === mine.jurusan_id : kelas.id === mine?.id
  const classes = records.find('academic/kelas').filter((kelas) => query.scope === 'SEKOLAH' || isNear(kelas))
  const data = classes.flatMap(({ id: kelas_id, nama_kelas }) =>
    rosterOf(records, kelas_id).map(({ id, nama_siswa }) => {
      // Unlike in the class recap, the whole month counts here, including days spent in another
      // class.
      const { HADIR, TERLAMBAT, IZIN, SAKIT, ALPA, total_poin } = countsOf(monthOf(call, id, month))
      const counts = { hadir: HADIR, terlambat: TERLAMBAT, izin: IZIN, sakit: SAKIT, alpa: ALPA }
      return { id, nama: nama_siswa, nama_kelas, is_me: id === user.siswa_id, ...counts, total_poin }
    }),
  )
  // The sort is stable, so students with equal points stay in the order of their classes and,
  // within a class, of their names.
  return { data: data.sort((a, b) => b.total_poin - a.total_poin) }
}

export const recaps: Family = {
  actions: [
    { method: 'get', path: `${path}/kelas/:id/bulanan`, who: reporters, run: classRecap },
    { method: 'get', path: `${path}/kelas/:id/mapel/:mapel`, who: [reporters, teachersOfClass], run: subjectRecap },
    { method: 'get', path: `${path}/guru/harian`, who: reporters, run: teachersDay },
    {
      method: 'get',
      path: `${path}/siswa/:id/bulanan`,
      who: followers,
      run: (call) => ({ data: monthAnswer(call, followed(call).id, askedMonth(call)) }),
    },
    {
      method: 'get',
      path: `${path}/siswa/:id/harian`,
      who: followers,
      run: (call) => ({ data: dayAnswer(call, followed(call).id, askedDate(call)) }),
    },
    { method: 'get', path: 'attendance/leaderboard/siswa', who: students, run: studentStandings },
  ],
}
