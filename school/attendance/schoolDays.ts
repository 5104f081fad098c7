import { text } from '../engine/action.ts'
import { addDays, today, weekdayOf } from '../engine/clock.ts'
import type { Records } from '../engine/store.ts'

type Reader = Pick<Records, 'find'>

const isWeekday = (date: string) => !/SABTU|MINGGU/.test(weekdayOf(date))
const day = (value: unknown) => text(value).slice(0, 10)

/** Tells whether there was school on a date: on the weekdays of a semester, but for the calendar's holidays. */
export function schoolDays(records: Reader) {
  const spans = (rows: Readonly<Record<string, unknown>>[]) =>
    rows.map(({ tanggal_mulai: from, tanggal_selesai: to }) => [day(from), day(to ?? from)] as const)
  const semesters = spans(records.find('academic/semester')).filter(([from]) => from)
  const holidays = spans(records.find('kurikulum/kalender').filter(({ jenis }) => text(jenis).startsWith('LIBUR')))
  const isIn = (all: typeof semesters, date: string) => all.some(([from, to]) => from <= date && date <= to)
  return (date: string) => isWeekday(date) && (!semesters.length || isIn(semesters, date)) && !isIn(holidays, date)
}

/** The last school days before today, the latest first. A new school has fewer. */
export function schoolDaysBefore(records: Reader, count: number) {
  const dates = Array.from({ length: count * 2 + 60 }, (_, n) => addDays(today(), -1 - n))
  return dates.filter(schoolDays(records)).slice(0, count)
}
