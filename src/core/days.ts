// Arithmetic on calendar days, written `2026-12-26`. They are counted in UTC, where every day has 24 hours.
// Today's comes from `getTenantToday`.

const dayText = (date: Date) => date.toISOString().slice(0, 10)

/** Days outside the month are understood: day 0 is the last of the month before. */
const dayOf = (year: number, month: number, day: number) => dayText(new Date(Date.UTC(year, month, day)))

/** The month is counted from 0, as JavaScript does. */
export function partsOf(day: string) {
  const date = new Date(`${day}T00:00Z`)
  return { year: date.getUTCFullYear(), month: date.getUTCMonth(), day: date.getUTCDate() }
}

export function isDay(text: string) {
  const date = new Date(`${text}T00:00Z`)
  return /^\d{4}-\d\d-\d\d$/.test(text) && !Number.isNaN(date.getTime()) && dayText(date) === text
}

/** 0 on Mondays, like the places in `ALL_DAY_CODES`. */
export const weekdayIndex = (day: string) => (new Date(`${day}T00:00Z`).getUTCDay() + 6) % 7

export function addDays(day: string, days: number) {
  const { year, month, day: date } = partsOf(day)
  return dayOf(year, month, date + days)
}

/** The same day of another month, or that month's last. A month, `2026-12`, gives a month. */
export function addMonths(day: string, months: number) {
  const { year, month, day: date } = partsOf(day)
  const last = partsOf(dayOf(year, month + months + 1, 0)).day
  return dayOf(year, month + months, Math.min(date, last)).slice(0, day.length)
}

/** All days of a month, which is named as `2026-12` or by one of its days. */
export function daysOfMonth(shown: string) {
  const { year, month } = partsOf(shown)
  return Array.from({ length: partsOf(dayOf(year, month + 1, 0)).day }, (_, i) => dayOf(year, month, i + 1))
}

/** Whole weeks from Monday to Sunday that cover a month, with the days of its neighbours that fill them. */
export function monthGrid(shown: string) {
  const days = daysOfMonth(shown)
  const before = weekdayIndex(days[0]!)
  return Array.from({ length: Math.ceil((before + days.length) / 7) * 7 }, (_, i) => addDays(days[0]!, i - before))
}
