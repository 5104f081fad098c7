import { SCHOOL_DAY_CODES } from '../../src/core/dates.ts'
import { text } from '../engine/action.ts'
import { addDays, today, weekdayOf } from '../engine/clock.ts'
import type { Records } from '../engine/store.ts'

type Reader = Pick<Records, 'find'> & Partial<Pick<Records, 'tenant'>>

const isWeekday = (date: string) => !/SABTU|MINGGU/.test(weekdayOf(date))
const day = (value: unknown) => text(value).slice(0, 10)

const spans = (rows: readonly Readonly<Record<string, unknown>>[]) =>
  rows.map(({ tanggal_mulai: from, tanggal_selesai: to }) => [day(from), day(to ?? from)] as const)
const isIn = (all: ReturnType<typeof spans>, date: string) => all.some(([from, to]) => from <= date && date <= to)
const holidays = (records: Reader, kind: string) =>
  spans(records.find('kurikulum/kalender').filter(({ jenis }) => text(jenis).startsWith(kind)))

/** Tells whether people work on a date, outside the school as well. */
export function workingDays(records: Reader) {
  const closed = holidays(records, 'LIBUR_NASIONAL')
  return (date: string) => isWeekday(date) && !isIn(closed, date)
}

/** Tells whether the calendar closes the school on a date, also in a semester that nobody has entered yet. */
export function closedDays(records: Reader) {
  const closed = holidays(records, 'LIBUR')
  return (date: string) => isIn(closed, date)
}

/** Tells whether a date lies in a semester and outside the calendar's holidays, as Saturdays with an activity may. */
export function termDays(records: Reader) {
  const semesters = spans(records.find('academic/semester')).filter(([from]) => from)
  const isClosed = closedDays(records)
  return (date: string) => (!semesters.length || isIn(semesters, date)) && !isClosed(date)
}

/**
 * Tells whether there was school on a date: on the school's days in a semester, but for the calendar's holidays. A school
 * that has given up its Saturdays had them before.
 */
export function schoolDays(records: Reader) {
  const isInTerm = termDays(records)
  const tenant = records.tenant?.()
  // Seeds know no settings: both sample schools teach on weekdays.
  if (!tenant) return (date: string) => isWeekday(date) && isInTerm(date)
  const former = records.find('kurikulum/jam-kbm/lama').toSorted((a, b) => a.id.localeCompare(b.id))
  function isOpen(date: string) {
    const own = former.find(({ id: until, days }) => days && date < until)?.days ?? tenant?.hari_sekolah
    const days: unknown[] = Array.isArray(own) && own.length ? own : SCHOOL_DAY_CODES
    return days.includes(weekdayOf(date))
  }
  return (date: string) => isOpen(date) && isInTerm(date)
}

/** The last school days before today, the latest first. A new school has fewer. */
export function schoolDaysBefore(records: Reader, count: number) {
  const dates = Array.from({ length: count * 2 + 60 }, (_, n) => addDays(today(), -1 - n))
  return dates.filter(schoolDays(records)).slice(0, count)
}
