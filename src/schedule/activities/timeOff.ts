/*
 * Keeps a teacher's time off as a flat list of marks while it is edited: `KAMIS_FULL` for a day,
 * `KAMIS_4` for an hour. `marksOf` makes the marks from stored entries, the toggles return changed
 * copies, and `timeOffEntries` turns them back into entries. Neither toggle leaves a full day
 * beside hours of that day.
 */
import { DAY_OPTIONS } from '@/core/dates'
import { slotsBetween } from '@/schedule/builder/rules'

/** When a teacher cannot teach. Without an hour it is the whole day. */
export type GuruTimeOffEntry = { hari: string; slot_index?: number | null; keterangan?: string | null }

export const TIME_OFF_DAYS = DAY_OPTIONS.slice(0, 5)
export const TIME_OFF_HOURS = slotsBetween(1, 10)

/**
 * `??` rather than `||`: a missing hour means the day, but an hour 0 would keep its own mark.
 */
export const markOf = (day: string, hour?: number | null) => `${day}_${hour ?? 'FULL'}`
export const marksOf = (entries: GuruTimeOffEntry[]) => entries.map(({ hari, slot_index }) => markOf(hari, slot_index))

const withoutDay = (marks: string[], day: string) => marks.filter((mark) => !mark.startsWith(`${day}_`))

/**
 * Hour marks of the day go in both cases. A day with two marked hours becomes a full day first,
 * and the next toggle frees it.
 */
export const toggleDay = (marks: string[], day: string) => [
  ...withoutDay(marks, day),
  ...(marks.includes(markOf(day)) ? [] : [markOf(day)]),
]

export function toggleHour(marks: string[], day: string, hour: number) {
  if (marks.includes(markOf(day))) {
    // On a full day the click frees one hour, so the other hours get marks of their own.
    return [...withoutDay(marks, day), ...TIME_OFF_HOURS.filter((one) => one !== hour).map((one) => markOf(day, one))]
  }
  const mark = markOf(day, hour)
  return marks.includes(mark) ? marks.filter((other) => other !== mark) : [...marks, mark]
}

/**
 * Walks the days and hours instead of the marks, so entries come in the order of the week and
 * marks for other days are dropped. A full day wins over its hours.
 */
export const timeOffEntries = (marks: string[]) =>
  TIME_OFF_DAYS.flatMap(({ id: hari }): GuruTimeOffEntry[] =>
    marks.includes(markOf(hari))
      ? [{ hari, slot_index: null, keterangan: 'Izin Full Day' }]
      : TIME_OFF_HOURS.filter((hour) => marks.includes(markOf(hari, hour))).map((slot_index) => ({
          hari,
          slot_index,
          keterangan: 'Izin Jam Spesifik',
        })),
  )
