import { toTime, weekdayOf } from '../engine/clock.ts'

// Two years of attendance are not stored but worked out: for the same person and day always the same.

/** A number from 0 to 999 that belongs to these words. */
export function chance(...words: string[]) {
  let mark = 2166136261
  for (const letter of words.join('/')) mark = Math.imul(mark ^ letter.charCodeAt(0), 16777619)
  return ((mark ^ (mark >>> 15)) >>> 0) % 1000
}

export type Presence = { status: 'HADIR' | 'TERLAMBAT' | 'SAKIT' | 'IZIN' | 'ALPA'; at: string | null; late: number }

/** Whether somebody came to school on a date, and when he passed the gate. */
export function presenceOf(person: string, date: string): Presence {
  const mark = chance(person, date)
  const absent = { at: null, late: 0 }
  if (mark < 22) return { status: 'SAKIT', ...absent }
  if (mark < 38) return { status: 'IZIN', ...absent }
  if (mark < 52) return { status: 'ALPA', ...absent }
  const late = mark < 100 ? 1 + (mark % 25) : 0
  return { status: late ? 'TERLAMBAT' : 'HADIR', at: toTime(late ? 420 + late : 385 + (mark % 34)), late }
}

export const isSchoolDay = (date: string) => !/SABTU|MINGGU/.test(weekdayOf(date))

/** The school days of a month, up to today. */
export function schoolDaysOf(month: string, today: string) {
  const days = new Date(Date.UTC(Number(month.slice(0, 4)), Number(month.slice(5, 7)), 0)).getUTCDate()
  return Array.from({ length: days }, (_, n) => `${month}-${String(n + 1).padStart(2, '0')}`).filter(
    (date) => date <= today && isSchoolDay(date),
  )
}
