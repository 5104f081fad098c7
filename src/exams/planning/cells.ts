// The days of the exam timetable, and what its cells hold.
import { DAY_OPTIONS } from '@/core/dates'
import { addDays, isDay, weekdayIndex } from '@/core/days'
import { logger } from '@/core/logger'
import { schoolDayAndTime, type ExamDay, type ScheduleMatrix } from '@/exams/rules'

export type CbtMatrixState = {
  matrix: ScheduleMatrix
  days: ExamDay[]
  eventPrefix: string
  /** "per_rombel_ruang" makes a session for each class; anything else one for each bank and grade. */
  generationMode: string
  savedAt: number
}

export const cellKey = (dayIndex: number, sessionIndex: number, tingkat: number) =>
  `${dayIndex}_${sessionIndex}_${tingkat}`

function readDay(date?: string | null) {
  const text = date?.trim() ?? ''
  const padded = text.replace(/-(\d)(?=-|$)/g, '-0$1')
  return isDay(padded) ? padded : schoolDayAndTime(text).day
}

export function dayNameOfDate(date?: string | null): string {
  const day = readDay(date)
  return day && DAY_OPTIONS[weekdayIndex(day)]!.label
}

const usualHours = [
  ['07:30', '08:30'],
  ['09:00', '10:00'],
  ['10:30', '11:30'],
] as const

/** So many days from the start on, without Sundays. */
export function buildDefaultExamDays(start: string, count = 5) {
  const days: ExamDay[] = []
  for (let tanggal = readDay(start); tanggal && days.length < count; tanggal = addDays(tanggal, 1)) {
    const nama_hari = dayNameOfDate(tanggal)
    if (nama_hari === 'Minggu') continue
    const sessions = usualHours.map(([jam_mulai, jam_selesai], n) => {
      return { session_index: n + 1, nama_sesi: `Sesi ${n + 1}`, jam_mulai, jam_selesai, durasi_menit: 60 }
    })
    days.push({ day_index: days.length + 1, nama_hari, tanggal, sessions })
  }
  return days
}

/** A cell in which each major sits its own bank. `assignments` go by the major's id, or by its code where it has none. */
export type MultiJurusanConfig = { title: string; assignments: Record<string, string> }

export const MULTI_JURUSAN_PREFIX = '__MULTI_JURUSAN__:'

export const isMultiJurusanSlot = (cell: unknown) => typeof cell === 'string' && cell.startsWith(MULTI_JURUSAN_PREFIX)

export const encodeMultiJurusanSlot = (config: MultiJurusanConfig) => MULTI_JURUSAN_PREFIX + JSON.stringify(config)

export function parseMultiJurusanSlot(cell?: string | null): MultiJurusanConfig | null {
  if (!cell || !isMultiJurusanSlot(cell)) return null
  try {
    const config: MultiJurusanConfig = JSON.parse(cell.slice(MULTI_JURUSAN_PREFIX.length))
    return { ...config, assignments: config.assignments ?? {} }
  } catch (error) {
    logger.error('Failed to parse multi-jurusan slot config:', error)
    return null
  }
}

/** Stands in a package for a subject's bank until somebody has written it. */
export const placeholderOf = (mapelId: string, major: string) => `draft_${mapelId}_${major || 'all'}`

export function readPlaceholder(id: string) {
  const [, mapelId, major = ''] = /^draft_(.+)_(.*)$/.exec(id) ?? []
  return mapelId ? { mapelId, major: major === 'all' ? '' : major } : undefined
}

export const listSlotAssignments = (cell?: string | null) =>
  (isMultiJurusanSlot(cell) ? Object.values(parseMultiJurusanSlot(cell)?.assignments ?? {}) : [cell ?? '']).filter(
    Boolean,
  )
