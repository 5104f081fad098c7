import {
  DEFAULT_LESSON_HOUR_CONFIG,
  LEAST_OVERLAP,
  lessonHoursOf,
  slotOfClass,
} from '../../src/schedule/lessonHours.ts'
import { text } from '../engine/action.ts'
import { clockHere, today, toMinutes, toTime } from '../engine/clock.ts'
import type { Records, Row } from '../engine/store.ts'

const timetable = 'kurikulum/jadwal-kbm'
const former = 'kurikulum/jadwal-kbm/lama'
const formerHours = 'kurikulum/jam-kbm/lama'
type Lesson = Pick<Row<typeof timetable>, 'kelas_id' | 'hari' | 'slot_index'>

/**
 * Before the lesson hours or the weekdays of school are changed: the days until today keep theirs. After a month of
 * short days nobody has missed the hours that did not ring. Of several changes in one day, the first knows how it was
 * until then.
 */
export function keepFormerHours(records: Records) {
  const tenant = records.tenant()
  const kept = { hours: lessonHoursOf(tenant), days: tenant?.hari_sekolah ?? [] }
  if (!records.get(formerHours, today())) records.put(formerHours, { id: today(), ...kept })
}

/** The lesson hours as they stood on a date. */
function hoursOn(records: Pick<Records, 'find' | 'tenant'>, date: string) {
  const [then] = records
    .find(formerHours)
    .filter(({ id: until }) => date < until)
    .toSorted((a, b) => a.id.localeCompare(b.id))
  return (then ? then.hours : lessonHoursOf(records.tenant())) ?? DEFAULT_LESSON_HOUR_CONFIG
}

/**
 * When a lesson hour begins and ends, by its class's shift and the weekday; nothing where the shift has no such hour.
 * Whoever needs a lesson's times asks here: the timetable keeps none, so changed bells and shifts hold everywhere. A
 * past `date` had the bells of its own time.
 */
export function bellOf(
  records: Pick<Records, 'find' | 'tenant'>,
  { kelas_id, hari, slot_index }: Lesson,
  date = today(),
) {
  const bell = slotOfClass(hoursOn(records, date), kelas_id, hari, slot_index)
  return bell && { jam_mulai: bell.start, jam_selesai: bell.end }
}

/** Whether two lessons of one weekday are given at the same time; by their numbers where one of them has no bell. */
export function isSameTime(records: Pick<Records, 'find' | 'tenant'>, one: Lesson, other: Lesson) {
  const [a, b] = [one, other].map((lesson) => bellOf(records, lesson))
  if (!a || !b) return one.slot_index === other.slot_index
  const until = Math.min(toMinutes(a.jam_selesai), toMinutes(b.jam_selesai))
  return until - Math.max(toMinutes(a.jam_mulai), toMinutes(b.jam_mulai)) >= LEAST_OVERLAP
}

const decisive = [
  'semester_id',
  'kelas_id',
  'hari',
  'slot_index',
  'mapel_id',
  'guru_id',
  'guru_pelaksana_id',
] as const satisfies (keyof Row<typeof timetable>)[]

/** Before a lesson is changed or deleted: what has been taught stays as it was, and a new teacher has missed nothing. */
export function keepFormer(records: Records, lesson: Row<typeof timetable>, next?: Row<typeof timetable>) {
  if (next && decisive.every((field) => (lesson[field] ?? null) === (next[field] ?? null))) return
  const { semester_id, hari } = lesson
  const now = clockHere()
  records.put(former, { id: crypto.randomUUID(), semester_id, hari, sampai: now, lesson })
  if (next) records.put(timetable, { ...next, sejak: now })
}

/** A semester's lessons on a weekday as they stood on a date, each at its end. `moved` is by how many minutes its times are. */
export function lessonsThen(
  records: Pick<Records, 'find' | 'tenant'>,
  semester_id: string | null,
  hari: string,
  date: string,
  moved = 0,
) {
  function end(lesson: Row<typeof timetable>) {
    const bell = bellOf(records, lesson, date)
    return `${date}T${bell ? toTime(toMinutes(bell.jam_selesai) + moved) : '24:00'}`
  }
  const hasBegun = (lesson: Row<typeof timetable>) => !lesson.sejak || lesson.sejak < end(lesson)
  return [
    ...records.find(timetable, { hari, semester_id }).filter(hasBegun),
    ...records
      .find(former, { semester_id, hari })
      .filter(({ lesson, sampai }) => sampai.slice(0, 10) >= date && end(lesson) <= sampai && hasBegun(lesson))
      .map(({ lesson }) => lesson),
  ]
}

/**
 * The lessons that the timetable has for a weekday on a date. A past day had those of its own semester; where that has
 * none, it borrows the present ones.
 */
export function lessonsOf(records: Pick<Records, 'find' | 'tenant'>, hari: string, date: string, moved = 0) {
  const of = (semester?: { id: string }) => lessonsThen(records, semester?.id ?? null, hari, date, moved)
  const semesters = records.find('academic/semester')
  const now = semesters.find(({ is_active }) => is_active)
  if (date >= today()) return of(now)
  const begin = (semester: (typeof semesters)[number]) => text(semester.tanggal_mulai).slice(0, 10)
  const then = semesters.filter((one) => begin(one) <= date).toSorted((a, b) => begin(b).localeCompare(begin(a)))[0]
  const hasOwn =
    then && ([timetable, former] as const).some((kind) => records.find(kind, { semester_id: then.id }).length > 0)
  return of(hasOwn ? then : now)
}
