// The whole school on one day. Every figure is a sum of the rows that the registers and recaps show.
import { isDay } from '../../src/core/days.ts'
import { percentOf } from '../../src/core/percent.ts'
import { studentsOn } from '../academic/seating.ts'
import { daysOf, isExpected, type Day, type School } from '../attendance/days.ts'
import { schoolDays, schoolDaysBefore } from '../attendance/schoolDays.ts'
import { sessionsOf, stateOf } from '../attendance/sessionsOfDay.ts'
import { administrators } from '../engine/access.ts'
import { Refusal, text, type Action, type Call, type Family } from '../engine/action.ts'
import { addDays, dayHere, today } from '../engine/clock.ts'
import type { Doc, Records } from '../engine/store.ts'
import { sumOfPoints, violationsOf } from '../student-affairs/aboutStudents.ts'
import { activeTeachers, leftWorkOn, teachersSince } from '../teachers/active.ts'

/**
 * Routes spread this list into their own `who` to let the leaders in beside another office, and
 * the programme dashboard tests it to let them choose any major.
 */
export const leaders = [administrators, 'dashboard.view.kepsek']

const peopleOf = (records: Records, whose: 'siswa' | 'guru') =>
  whose === 'siswa' ? records.find('academic/siswa', { status: 'AKTIF' }) : activeTeachers(records)

/** Who was a student on a date: whoever has left since was in class then, and nobody had come who is new. */
const studentsThen = (records: Records, date: string) =>
  date < today()
    ? records.find('academic/kelas').flatMap(({ id }) => studentsOn(records, id, date))
    : peopleOf(records, 'siswa')

/**
 * Cuts a moment to its day, so that it compares as text with other days. An empty result sorts
 * before every date: `studentsSince` then drops a student who is no longer active, and the chart
 * sets no end for one who is.
 */
const leftOn = (person: Doc) => text(person.tanggal_keluar).slice(0, 10)

/** Whoever has left since belongs to the days before. */
const studentsSince = (records: Records, date: string) =>
  records.find('academic/siswa').filter((siswa) => siswa.status === 'AKTIF' || leftOn(siswa) >= date)

/**
 * Someone late is present too, so `terlambat` is a part of `hadir` and must not be added to it:
 * HADIR, TERLAMBAT and SAKIT give hadir 2, terlambat 1, sakit 1. A day without a status counts
 * nowhere.
 */
export function tally(days: Pick<Day, 'status'>[]) {
  const count = (...wanted: string[]) => days.filter(({ status }) => wanted.includes(text(status))).length
  return {
    hadir: count('HADIR', 'TERLAMBAT'),
    terlambat: count('TERLAMBAT'),
    sakit: count('SAKIT'),
    izin: count('IZIN'),
    alpa: count('ALPA'),
    /** Whoever is away on the school's behalf leaves the base of every share. */
    dispen: count('DISPEN'),
  }
}

/**
 * `expected` is the base for percentages. With 30 people, of whom 2 are not expected and 21 are
 * present, the share is 21 of 28, or 75%.
 */
export function dayOfAll(school: School, people: { id: string }[], date: string) {
  const days = people.flatMap(({ id }) => daysOf(school, id, [date]))
  return { ...tally(days), expected: days.filter(isExpected).length }
}

/**
 * Settles first who belonged to the school on the date and then counts their days, so a past day
 * keeps its figures when somebody leaves. The totals include people who were not expected, so
 * present divided by total need not give the percentage.
 */
export function overviewOf(school: School, date: string) {
  const { records } = school
  const [students, teachers] = [studentsThen(records, date), teachersSince(records, date)]
  const [siswa, guru] = [dayOfAll(school, students, date), dayOfAll(school, teachers, date)]
  return {
    total_siswa: students.length,
    siswa_hadir: siswa.hadir,
    siswa_terlambat: siswa.terlambat,
    siswa_sakit: siswa.sakit,
    siswa_izin: siswa.izin,
    siswa_alpa: siswa.alpa,
    persentase_siswa: percentOf(siswa.hadir, siswa.expected),
    total_guru: teachers.length,
    guru_hadir: guru.hadir,
    persentase_guru: percentOf(guru.hadir, guru.expected),
    total_sesi_aktif: sessionsOf(records, date).filter((session) => stateOf(session).isLive).length,
  }
}

/**
 * Missing or empty input means today; anything else must pass `isDay`, or the request ends with a
 * 400 before records are read.
 */
export function dateIn(given: string | undefined) {
  if (given && !isDay(given)) throw new Refusal(400, 'Tanggal tidak valid.')
  return given || today()
}

const series = (whose: 'siswa' | 'guru'): Action => ({
  method: 'get',
  path: `dashboard/grafik/${whose}/:month`,
  who: leaders,
  run: (call) => {
    // Adding the first day lets the date check cover the month in the path as well.
    const first = dateIn(`${call.params.month}-01`)
    const isSchoolDay = schoolDays(call.records)
    // A school tells nothing of the days before it was here.
    const created = text(call.records.tenant()?.created_at)
    // Without a creation date `since` stays empty, and every date passes the comparison below.
    const since = created && dayHere(created)
    // Tries 31 days and drops those that run into the next month: from 1 April, n = 30 gives 1
    // May. Today stays even when it is no school day, and later days are left out.
    const dates = Array.from({ length: 31 }, (_, n) => addDays(first, n)).filter(
      (date) =>
        date.startsWith(first.slice(0, 7)) &&
        date >= since &&
        (date === today() || (date < today() && isSchoolDay(date))),
    )
    // Takes in whoever left during or after the month, with the last day on which he still counts.
    const people =
      whose === 'siswa'
        ? studentsSince(call.records, first).map((siswa) => ({ id: siswa.id, until: leftOn(siswa) }))
        : teachersSince(call.records, first).map((guru) => ({ id: guru.id, until: leftWorkOn(call.records, guru) }))
    // `own` follows the order of `dates`, and the sums below rely on it to find a person's day by
    // index.
    const days = people.map(({ id, until }) => ({ until, own: daysOf(call, id, dates) }))
    const sums = days.length
      ? dates.map((date, n) => {
          const all = days.flatMap(({ until, own }) => (until && until < date ? [] : own[n]!))
          // Whoever is not expected leaves the base of the day's share.
          return { ...tally(all), dispen: all.filter((day) => !isExpected(day)).length }
        })
      : []
    // The lowercased label is the key into the tally, so a label can't be renamed without its key.
    // Late arrivals need no line, being part of Hadir.
    const datasets = (['Hadir', 'Sakit', 'Izin', 'Alpa', 'Dispen'] as const).map((label) => ({
      label,
      data: sums.map((sum) => sum[label.toLowerCase() as Lowercase<typeof label>]),
    }))
    // Labels are built from the sums, so they stay as many as the points, also when there are no
    // people. `2024-05-07` becomes `7`.
    return { data: { labels: sums.map((_, n) => String(Number(dates[n]!.slice(8)))), datasets } }
  },
})

/** Four weeks of school: in the first days of a month or a semester, one absence is no pattern yet. */
export const recentDays = (records: Records) => [...schoolDaysBefore(records, 20), today()]

/** Students of today whose unsettled violations of the last month weigh most. Counselling cases are not told here. */
export function escalationsOf(records: Records, date = today()) {
  // The end is exclusive because `tanggal` may carry a time: for 31 May the window runs from 1 May
  // to before 1 June, and `2024-05-31T09:00` still falls inside.
  const [since, until] = [addDays(date, -30), addDays(date, 1)]
  const open = violationsOf(records).filter(
    ({ tanggal, status }) => since <= tanggal && tanggal < until && status !== 'SELESAI',
  )
  return [...new Set(open.map(({ siswa_id }) => siswa_id))]
    .filter((id) => records.get('academic/siswa', id)?.status === 'AKTIF')
    .map((id) => {
      const own = open.filter(({ siswa_id }) => siswa_id === id)
      const siswa = records.get('academic/siswa', id)
      // Days written year first sort by time, so the last one is the newest. There is at least
      // one, as the id came from `open`.
      const last = own
        .map(({ tanggal }) => tanggal.slice(0, 10))
        .sort()
        .at(-1)!
      // Only unsettled points count. 24 is left out below, 25 to 49 is Medium, and 50 is High.
      const points = sumOfPoints(own)
      return {
        id,
        points,
        title: `${siswa?.nama_siswa}: ${points} poin dari ${own.length} pelanggaran yang belum selesai`,
        source: text(records.get('academic/kelas', siswa?.kelas_id)?.nama_kelas) || 'Kesiswaan',
        date: last === today() ? null : shortDate(last),
        priority: points >= 50 ? 'High' : 'Medium',
      }
    })
    .filter(({ points }) => points >= 25)
    .sort((a, b) => b.points - a.points)
}

/**
 * A bare date is read as midnight UTC, so it has to be formatted in UTC; a zone west of it would
 * show the day before.
 */
export const shortDate = (date: string) =>
  new Intl.DateTimeFormat('id-ID', { day: 'numeric', month: 'short', timeZone: 'UTC' }).format(
    new Date(date.slice(0, 10)),
  )

/**
 * Counts settled violations too, unlike the escalations.
 */
export const violationsOn = (records: Records, date: string) =>
  violationsOf(records).filter(({ tanggal }) => tanggal.startsWith(date))

/**
 * A session neither finished nor live counts in `total_sesi` alone.
 */
function officerStats({ records }: Call) {
  const states = sessionsOf(records, today()).map(stateOf)
  const count = (state: 'isFinished' | 'isLive') => states.filter((one) => one[state]).length
  return { data: { total_sesi: states.length, sesi_selesai: count('isFinished'), sesi_hari_ini: count('isLive') } }
}

export const overview: Family = {
  actions: [
    {
      method: 'get',
      path: 'dashboard/overview',
      who: leaders,
      run: (call) => ({ data: overviewOf(call, dateIn(call.query.tanggal)) }),
    },
    series('siswa'),
    series('guru'),
    {
      method: 'get',
      path: 'dashboard/kepsek/escalations',
      who: leaders,
      // A limit that is missing, zero or no number becomes 10. The cut follows the sorting, so the
      // heaviest cases remain.
      run: ({ records, query }) => ({ data: escalationsOf(records).slice(0, Number(query.limit) || 10) }),
    },
    {
      method: 'get',
      path: 'dashboard/kesiswaan/violations',
      who: [...leaders, 'dashboard.view.kesiswaan'],
      run: ({ records }) => {
        const noted = violationsOn(records, today())
        return { data: { total_today: noted.length, points_today: sumOfPoints(noted) } }
      },
    },
    { method: 'get', path: 'dashboard/petugas/stats', who: [...leaders, 'dashboard.view.petugas'], run: officerStats },
  ],
}
