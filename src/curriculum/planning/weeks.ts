import type { CalendarEvent } from '@/academic/calendar/rules'
import type { Semester } from '@/academic/periods/rules'
import { MONTH_NAMES } from '@/core/dates'
import { addDays, weekdayIndex } from '@/core/days'

export type Half = 'GANJIL' | 'GENAP'

/** One of a month's four columns in the semester programme. */
export type Week = {
  /** `{month}_{week}`, both from 0. */
  key: string
  month: string
  /** From 1. */
  number: number
  /** Why nothing is taught in it. */
  label?: string
}

const withoutLessons = ['LIBUR_NASIONAL', 'LIBUR_SEKOLAH', 'PTS', 'PAS']

/**
 * A week is lost when holidays, exams or days outside the semester take at least three of its five working days. Without
 * the semester's days, its months count whole.
 */
export function weeksOfSemester(
  tahun: string,
  half: Half,
  events: CalendarEvent[],
  semester?: Pick<Semester, 'tanggal_mulai' | 'tanggal_selesai'>,
): Week[] {
  const from = semester?.tanggal_mulai?.slice(0, 10) || ''
  const to = semester?.tanggal_selesai?.slice(0, 10) || '9999'
  const year = Number(/\d{4}/.exec(tahun)?.[0] ?? 2000) + (half === 'GENAP' ? 1 : 0)
  const breaks = events.filter(({ jenis }) => withoutLessons.includes(jenis))
  return Array.from({ length: 24 }, (_, n) => {
    const [place, week] = [Math.floor(n / 4), n % 4]
    const month = place + (half === 'GANJIL' ? 6 : 0)
    const first = `${year}-${String(month + 1).padStart(2, '0')}-01`
    const lost = Array.from({ length: 7 }, (_day, i) => addDays(first, week * 7 + i))
      .filter((day) => weekdayIndex(day) < 5)
      .flatMap((day) => {
        if (day < from || day > to) return 'Di luar semester'
        return breaks.find((event) => event.tanggal_mulai <= day && day <= event.tanggal_selesai)?.judul ?? []
      })
    const label = lost.length >= 3 ? [...new Set(lost)].join(', ') : undefined
    return { key: `${place}_${week}`, month: MONTH_NAMES[month]!, number: week + 1, label }
  })
}

export const tickKey = (goalKey: string, week: Week) => `${goalKey}_${week.key}`

/** Shares the effective weeks among the goals, in their order and by their hours. Every goal gets at least one. */
export function proposeTicks(goals: { key: string; alokasi_jp: number }[], weeks: Week[]) {
  const free = weeks.filter(({ label }) => !label)
  const weight = (goal: (typeof goals)[number]) => goal.alokasi_jp || 1
  const total = goals.reduce((sum, goal) => sum + weight(goal), 0)
  let taught = 0
  return goals.flatMap((goal) => {
    const from = Math.min(Math.round((taught / total) * free.length), free.length - 1)
    taught += weight(goal)
    const to = Math.max(from + 1, Math.round((taught / total) * free.length))
    return free.slice(from, to).map((week) => tickKey(goal.key, week))
  })
}
