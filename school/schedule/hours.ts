import { LEAST_OVERLAP, lessonHoursOf, slotOfClass, type LessonHourConfig } from '../../src/schedule/lessonHours.ts'
import { text } from '../engine/action.ts'
import { today, toMinutes } from '../engine/clock.ts'
import type { Records, Row } from '../engine/store.ts'
import { lessonHours } from '../seed/bells.ts'

const timetable = 'kurikulum/jadwal-kbm'
type Lesson = Pick<Row<typeof timetable>, 'kelas_id' | 'hari' | 'slot_index'>

const usual = lessonHours() as LessonHourConfig

/**
 * When a lesson hour begins and ends, by its class's shift and the weekday; nothing where the shift has no such hour.
 * Whoever needs a lesson's times asks here: the timetable keeps none, so changed bells and shifts hold everywhere.
 */
export function bellOf(records: Pick<Records, 'tenant'>, { kelas_id, hari, slot_index }: Lesson) {
  const bell = slotOfClass(lessonHoursOf(records.tenant()) ?? usual, kelas_id, hari, slot_index)
  return bell && { jam_mulai: bell.start, jam_selesai: bell.end }
}

/** Whether two lessons of one weekday are given at the same time; by their numbers where one of them has no bell. */
export function isSameTime(records: Pick<Records, 'tenant'>, one: Lesson, other: Lesson) {
  const [a, b] = [one, other].map((lesson) => bellOf(records, lesson))
  if (!a || !b) return one.slot_index === other.slot_index
  const until = Math.min(toMinutes(a.jam_selesai), toMinutes(b.jam_selesai))
  return until - Math.max(toMinutes(a.jam_mulai), toMinutes(b.jam_mulai)) >= LEAST_OVERLAP
}

/**
 * The lessons that the timetable has for a weekday on a date. A past day had those of its own semester; where that has
 * none, it borrows the present ones.
 */
export function lessonsOf(records: Pick<Records, 'find'>, hari: string, date: string) {
  const rows = records.find(timetable, { hari })
  const of = (semester?: { id: string }) => rows.filter(({ semester_id }) => semester_id === (semester?.id ?? null))
  const semesters = records.find('academic/semester')
  const now = semesters.find(({ is_active }) => is_active)
  if (date >= today()) return of(now)
  const begin = (semester: (typeof semesters)[number]) => text(semester.tanggal_mulai).slice(0, 10)
  const then = semesters.filter((one) => begin(one) <= date).toSorted((a, b) => begin(b).localeCompare(begin(a)))[0]
  const past = then ? of(then) : []
  return past.length ? past : of(now)
}
