// Changes to the timetable's days and slots.

import { addDays } from '@/core/days'
import { sessionTimes, type ExamDay, type ExamSessionSlot, type JadwalUjian, type ScheduleMatrix } from '@/exams/rules'
import { timeToMinutes } from '@/schedule/rules'

import { dayNameOfDate } from './cells'

export type Timetable = { days: ExamDay[]; matrix: ScheduleMatrix }

/**
 * Minutes since midnight as a padded clock: 450 gives 7 and 30, so 07:30.
 */
const clockOf = (minutes: number) =>
  [Math.floor(minutes / 60), minutes % 60].map((part) => String(part).padStart(2, '0')).join(':')
/** No exam runs past midnight. */
const later = (time: string, minutes: number) => clockOf(Math.min(timeToMinutes(time) + minutes, 24 * 60 - 1))

/** "730" is 07:30. */
export function readExamTime(typed: string, current = '') {
  // An empty field falls back to the current time, then to 07:30.
  const text = typed || current || '07:30'
  // Three or four digits are cut before the last two, so 1345 is 13 and 45; anything else is split
  // at a colon, and a lone 7 has no minutes.
  const [hour, minute] = /^\d{3,4}$/.test(text) ? [text.slice(0, -2), text.slice(-2)] : text.split(':')
  // Out of range is capped, not refused: 25:70 becomes 23:59. A missing hour counts as 7, but a
  // typed 0 is a non-empty string and stays midnight.
  return clockOf(Math.min(23, Number(hour || 7) || 0) * 60 + Math.min(59, Number(minute) || 0))
}

/**
 * Moving the start keeps the length and moves the end: a slot of 90 minutes set to 08:00 ends at
 * 09:30.
 */
export const withStart = (slot: ExamSessionSlot, jam_mulai: string) => ({
  ...slot,
  jam_mulai,
  jam_selesai: later(jam_mulai, slot.durasi_menit || 60),
})

export function withDuration(slot: ExamSessionSlot, typed: string | number) {
  // Nothing, zero or no number counts as 60 minutes, and 5 is raised to 15.
  const durasi_menit = Math.max(15, Math.round(Number(typed)) || 60)
  return { ...slot, durasi_menit, jam_selesai: later(slot.jam_mulai, durasi_menit) }
}

/** An end before the start is not taken. */
export function withEnd(slot: ExamSessionSlot, jam_selesai: string) {
  const durasi_menit = timeToMinutes(jam_selesai) - timeToMinutes(slot.jam_mulai)
  return durasi_menit > 0 ? { ...slot, jam_selesai, durasi_menit } : slot
}

export function addSlot(day: ExamDay, session_index = (day.sessions.at(-1)?.session_index ?? 0) + 1): ExamDay {
  const last = day.sessions.at(-1)
  // Half an hour's break follows the last slot: after an end at 08:30 the next runs from 09:00 to
  // 10:00.
  const jam_mulai = last ? later(last.jam_selesai, 30) : '07:30'
  return {
    ...day,
    sessions: [
      ...day.sessions,
      {
        session_index,
        nama_sesi: `Sesi ${session_index}`,
        jam_mulai,
        jam_selesai: later(jam_mulai, 60),
        durasi_menit: 60,
      },
    ],
  }
}

export const slotNumbersOf = (days: ExamDay[]) =>
  [...new Set(days.flatMap(({ sessions }) => sessions.map(({ session_index }) => session_index)))].sort((a, b) => a - b)

export function addDay(days: ExamDay[], today: string) {
  const last = days.at(-1)
  const tanggal = last?.tanggal ? addDays(last.tanggal, dayNameOfDate(last.tanggal) === 'Jumat' ? 3 : 1) : today
  // One above the highest, not the length: with days 1 and 3 left the new one is 4 and doesn't
  // take over the cells of day 3.
  const day_index = Math.max(0, ...days.map((day) => day.day_index)) + 1
  const day = { day_index, nama_hari: dayNameOfDate(tanggal), tanggal, sessions: last?.sessions ?? [] }
  return [...days, last ? day : addSlot(addSlot(day))]
}

/** Takes a slot and its cells out of these days. */
export function removeSlot({ days, matrix }: Timetable, from: ExamDay[], index: number): Timetable {
  // The closing underscore keeps numbers apart: 1_1_ hits the cell 1_1_10 but not 1_11_10.
  const isHit = (key: string) => from.some(({ day_index }) => key.startsWith(`${day_index}_${index}_`))
  return {
    days: days.map((day) =>
      from.includes(day)
        ? { ...day, sessions: day.sessions.filter(({ session_index }) => session_index !== index) }
        : day,
    ),
    matrix: Object.fromEntries(Object.entries(matrix).filter(([key]) => !isHit(key))),
  }
}

/** Takes a day and its cells out. The others keep their numbers, which their cells go by. */
export const removeDay = ({ days, matrix }: Timetable, { day_index }: ExamDay): Timetable => ({
  days: days.filter((day) => day.day_index !== day_index),
  matrix: Object.fromEntries(Object.entries(matrix).filter(([key]) => !key.startsWith(`${day_index}_`))),
})

/** The published sessions of a slot: on one day, or without one on all. */
export function sessionsOfSlot(sessions: JadwalUjian[], index: number, days: ExamDay[], day?: ExamDay) {
  // The lookahead stops "sesi 1" from matching in "Sesi 12".
  const says = (text: string | null | undefined, word: string, n: number) =>
    new RegExp(`${word} ${n}(?!\\d)`, 'i').test(text ?? '')
  return sessions.filter((jadwal) => {
    const { session_index, sesi_ke, nama_sesi_waktu } = jadwal.setting_keamanan
    const date = sessionTimes(jadwal).day
    if (day && !(day.tanggal && (date === day.tanggal || says(jadwal.nama_sesi, 'hari', day.day_index)))) return false
    // A slot can bear any name, so the one of that name on the session's date is tried first and
    // then decides alone; numbers and wording count only when no slot is found.
    const named = days
      .find(({ tanggal }) => tanggal === date)
      ?.sessions.find(({ nama_sesi }) => nama_sesi === nama_sesi_waktu)
    if (named) return named.session_index === index
    return (
      Number(session_index ?? sesi_ke) === index ||
      says(jadwal.nama_sesi, 'sesi', index) ||
      says(nama_sesi_waktu, 'sesi', index)
    )
  })
}
