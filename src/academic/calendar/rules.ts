import { ALL_DAY_CODES, MONTH_NAMES, type WeekdayCode } from '@/core/dates'
import { addDays, weekdayIndex } from '@/core/days'
import { mentions } from '@/core/search'

const red = { dot: 'bg-red-solid', badge: 'bg-red-soft text-red-ink' }
const amber = { dot: 'bg-amber-solid', badge: 'bg-amber-soft text-amber-ink' }
const blue = { dot: 'bg-blue-solid', badge: 'bg-blue-soft text-blue-ink' }
const emerald = { dot: 'bg-emerald-solid', badge: 'bg-emerald-soft text-emerald-ink' }
const indigo = { dot: 'bg-indigo-solid', badge: 'bg-indigo-soft text-indigo-ink' }
const slate = { dot: 'bg-slate-solid', badge: 'bg-slate-soft text-slate-ink' }

/** In the order in which a day's kinds are shown. */
export const eventKinds = {
  LIBUR_NASIONAL: { label: 'Libur Nasional', ...red },
  LIBUR_SEKOLAH: { label: 'Libur Sekolah', ...amber },
  PTS: { label: 'Penilaian Tengah Semester (PTS)', ...blue },
  PAS: { label: 'Penilaian Akhir Semester (PAS)', ...blue },
  KEGIATAN: { label: 'Kegiatan Sekolah', ...emerald },
  MINGGU_EFEKTIF: { label: 'Minggu Efektif', ...indigo },
  LAINNYA: { label: 'Lainnya', ...slate },
}

export type CalendarEventKind = keyof typeof eventKinds

const kindCodes = Object.keys(eventKinds) as CalendarEventKind[]

export const kindChoices = kindCodes.map((value) => ({ value, label: eventKinds[value].label }))

export const kindOf = (code: string) =>
  code in eventKinds ? eventKinds[code as CalendarEventKind] : { ...eventKinds.LAINNYA, label: code }

/** Covers every day from its first to its last. */
export type CalendarEvent = {
  id: string
  judul: string
  jenis: CalendarEventKind
  tahun_pelajaran_id: string
  /** `2026-12-26` */
  tanggal_mulai: string
  tanggal_selesai: string
  keterangan: string
}

export type CalendarPreset = {
  id: string
  /** `ALL` is for every school level. */
  jenjang: string
  judul: string
  jenis: CalendarEventKind
  keterangan: string
}

/** Finds presets also by the codes of their kind and level. */
export const matchesPreset = (search: string) => (preset: CalendarPreset) =>
  mentions(search, preset.judul, preset.jenis, preset.jenjang, preset.keterangan)

/** A month is counted from 0, as JavaScript does. */
export type Month = { year: number; month: number }

// Calendar days are counted in UTC, where every day has 24 hours.
const dayAt = (year: number, month: number, day: number) =>
  new Date(Date.UTC(year, month, day)).toISOString().slice(0, 10)

export const monthOfDay = (day: string): Month => ({
  year: Number(day.slice(0, 4)),
  month: Number(day.slice(5, 7)) - 1,
})

export const monthAfter = ({ year, month }: Month, months: number) => monthOfDay(dayAt(year, month + months, 1))

/** `Juli 2026` */
export const monthTitle = ({ year, month }: Month) => `${MONTH_NAMES[month]} ${year}`

export const weekdayOf = (day: string): WeekdayCode => ALL_DAY_CODES[weekdayIndex(day)]!

export const isSunday = (day: string) => weekdayIndex(day) === 6

/** The days of a month, and how many cells stand before the first so that each is under its weekday. */
export function daysOf({ year, month }: Month) {
  const count = Number(dayAt(year, month + 1, 0).slice(8))
  return {
    days: Array.from({ length: count }, (_, i) => dayAt(year, month, i + 1)),
    before: weekdayIndex(dayAt(year, month, 1)),
  }
}

/** A school year runs from July to June. */
export function monthsOfYear(tahun: string): Month[] {
  const start = Number(tahun.slice(0, 4))
  return start ? Array.from({ length: 12 }, (_, i) => monthAfter({ year: start, month: 6 }, i)) : []
}

/** An event counts to the year in which it begins, also where it runs on into the next. */
export const isInYear = (firstDay: string, tahun: string) => {
  const months = monthsOfYear(tahun)
  const { year, month } = monthOfDay(firstDay)
  return !months.length || months.some((one) => one.year === year && one.month === month)
}

/** A whole year or more is a slip in the year that was typed, and would colour every day until then. */
export const isTooLong = (firstDay: string, lastDay: string) => lastDay >= addDays(firstDay, 365)

export const eventsOn = (events: CalendarEvent[], day: string) =>
  events.filter(({ tanggal_mulai, tanggal_selesai }) => tanggal_mulai <= day && day <= tanggal_selesai)

export const eventsIn = (events: CalendarEvent[], month: Month) => {
  const { days } = daysOf(month)
  return events.filter(
    ({ tanggal_mulai, tanggal_selesai }) => tanggal_mulai <= days.at(-1)! && days[0]! <= tanggal_selesai,
  )
}

/** The different kinds of a day's events, the weightiest first. */
export function kindsAmong(events: CalendarEvent[]) {
  const codes = new Set<string>(events.map(({ jenis }) => jenis))
  const known = kindCodes.filter((code) => codes.has(code))
  return known.length ? known : codes.size ? (['LAINNYA'] as const) : []
}

function daysCovered(events: CalendarEvent[], ...kinds: CalendarEventKind[]) {
  const days = new Set<string>()
  for (const { jenis, tanggal_mulai, tanggal_selesai } of events) {
    if (!kinds.includes(jenis)) continue
    const { year, month } = monthOfDay(tanggal_mulai)
    for (let day = Number(tanggal_mulai.slice(8)), date = tanggal_mulai; date <= tanggal_selesai;) {
      days.add(date)
      date = dayAt(year, month, ++day)
    }
  }
  return [...days]
}

/** The days on which there is no school, besides those of every week. */
export const closedDays = (events: CalendarEvent[]) => daysCovered(events, 'LIBUR_NASIONAL', 'LIBUR_SEKOLAH')

/** What a year holds: its holidays and exam days count where the school would otherwise be open. */
export function calendarFigures(events: CalendarEvent[], hariSekolah: string[]) {
  const schoolDays = (days: string[]) => days.filter((day) => hariSekolah.includes(weekdayOf(day))).length
  return {
    libur: schoolDays(closedDays(events)),
    ujian: schoolDays(daysCovered(events, 'PTS', 'PAS')),
    kegiatan: events.filter(({ jenis }) => jenis === 'KEGIATAN').length,
  }
}

const shortMonths = ['Jan', 'Feb', 'Mar', 'Apr', 'Mei', 'Jun', 'Jul', 'Agt', 'Sep', 'Okt', 'Nov', 'Des']

/** `17 Agt`, `20-24 Des` or `30 Jun - 12 Jul`, as the printed agenda has room for. Empty without a first day. */
export function formatEventDateRange(start: string, end: string) {
  const read = (date: string) => {
    const [, month, day] = /^\d{4}-(\d\d)-(\d\d)/.exec(date) ?? []
    return month && day ? { day: Number(day), month: shortMonths[Number(month) - 1] } : undefined
  }
  const [first, last] = [read(start), read(end)]
  if (!first) return ''
  if (!last || start.slice(0, 10) === end.slice(0, 10)) return `${first.day} ${first.month}`
  return start.slice(0, 7) === end.slice(0, 7)
    ? `${first.day}-${last.day} ${last.month}`
    : `${first.day} ${first.month} - ${last.day} ${last.month}`
}
