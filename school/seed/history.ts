import type { AttendanceStatus } from '../../src/attendance/rules.ts'
import { addDays, momentOf, today, toTime, weekdayOf } from '../engine/clock.ts'

// Two years of attendance are not stored but worked out: for the same person and day always the same.

/** A number from 0 to 999 that belongs to these words. */
export function chance(...words: string[]) {
  let mark = 2166136261
  for (const letter of words.join('/')) mark = Math.imul(mark ^ letter.charCodeAt(0), 16777619)
  return ((mark ^ (mark >>> 15)) >>> 0) % 1000
}

export type Presence = { status: AttendanceStatus; at: string | null; late: number }

/** Whoever comes up to a quarter of an hour after the bell is not late yet. */
const TOLERANCE = 15

/** Only those whom the school opened with have a past. */
export const hasHistory = (person: string) => /^(siswa|guru|staf)-/.test(person)

/** Students of the demo homeroom whose whole months come to 85, 84, 75, 74 and 0 percent: days counted, and days away. */
const borderline: Record<string, [counted: number, away: number]> = {
  'siswa-0662': [20, 3],
  'siswa-0663': [19, 3],
  'siswa-0664': [20, 5],
  'siswa-0665': [19, 5],
  'siswa-0666': [31, 31],
}

/** How many weekdays of its month have begun on a date. */
const weekdaysTo = (date: string) =>
  Array.from({ length: Number(date.slice(8)) }, (_, n) => weekdayOf(addDays(date, -n))).filter(
    (day) => !/SABTU|MINGGU/.test(day),
  ).length

function borderlineMark([counted, away]: [number, number], date: string) {
  const place = weekdaysTo(date) - 1
  if (place >= counted) return undefined
  // The days away are spread over the month, and take turns in being sick, excused and absent.
  const isAway = (place * away) % counted < away
  return isAway ? (away === counted ? 40 : [0, 30, 40][place % 3]!) : 60 + (chance(date) % 940)
}

/**
 * Whether somebody came to school on a date, and when he passed the gate. It knows nothing of what is stored: screens
 * are answered from `attendance/days.ts`.
 */
export function presenceOf(person: string, date: string): Presence {
  const mark = borderline[person] ? borderlineMark(borderline[person], date) : chance(person, date)
  const absent = { at: null, late: 0 }
  if (mark === undefined) return { status: 'DISPEN', ...absent }
  if (mark < 22) return { status: 'SAKIT', ...absent }
  if (mark < 38) return { status: 'IZIN', ...absent }
  if (mark < 52) return { status: 'ALPA', ...absent }
  const late = mark < 100 ? TOLERANCE + 1 + (mark % 25) : 0
  return { status: late ? 'TERLAMBAT' : 'HADIR', at: toTime(late ? 420 + late : 385 + (mark % 44)), late }
}

/** When somebody who came left again. Now and then people forget to tap. */
export function leavingOf(person: string, date: string) {
  const mark = chance(date, person, 'pulang')
  return mark < 40 ? null : toTime((weekdayOf(date) === 'JUMAT' ? 710 : 920) + (mark % 40))
}

/** Now and then a student who is at school stays away from the later lessons, or from the morning's activity. */
export const skipsLesson = (person: string, date: string, slot: unknown) =>
  Number(slot) > 4 && chance(date, person, 'cabut') < 30
export const skipsActivity = (person: string, date: string) => chance(date, person, 'pembiasaan') < 35

/** When somebody last signed in before the school opened. One in five never has. */
export function lastLoginOf(person: string) {
  const luck = chance(person, 'login')
  return hasHistory(person) && luck >= 200 ? momentOf(addDays(today(), -1 - (luck % 20)), '07:00') : null
}
