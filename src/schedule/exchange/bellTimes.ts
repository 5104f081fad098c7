/*
 * Turns the lesson hours of a shift into blocks for printing, with one block for the days that
 * have identical bells, and names the resulting PDF.
 */
import { groupBy } from '@/core/groups'
import { getShiftSlotsForDay, timeToMinutes, type LessonHourShift, type LessonSlot } from '@/schedule/rules'

/**
 * The order of the keys matters: `week` is made from them and serves for sorting days and finding
 * unbroken runs.
 */
export const DISTRIBUSI_DAYS: Record<string, string> = {
  SENIN: 'Senin',
  SELASA: 'Selasa',
  RABU: 'Rabu',
  KAMIS: 'Kamis',
  JUMAT: "Jum'at",
  SABTU: 'Sabtu',
  MINGGU: 'Minggu',
}

const week = Object.keys(DISTRIBUSI_DAYS)

/**
 * Expects the days in week order. Monday and Tuesday give "SENIN & SELASA", Monday to Wednesday
 * "SENIN – RABU", and Monday, Wednesday, Thursday are listed with commas.
 */
export function formatDayGroupLabel(days: string[]) {
  const labels = days.map((day) => (DISTRIBUSI_DAYS[day] ?? day).toUpperCase())
  if (labels.length <= 2) return labels.join(' & ')
  const isUnbroken = days.every((day, index) => week.indexOf(day) === week.indexOf(days[0]!) + index)
  return isUnbroken ? `${labels[0]} – ${labels.at(-1)}` : labels.join(', ')
}

type Item = { start: string; end: string } & ({ type: 'SLOT'; slotNum: number } | { type: 'BREAK'; duration: number })

const minutesBetween = (start: string, end: string) => timeToMinutes(end) - timeToMinutes(start)

const itemsOf = (slots: LessonSlot[]) =>
  slots.flatMap(({ slot, start, end }, index): Item[] => {
    // The first lesson is compared with its own start, so no break precedes it. A lesson that ends
    // at 09:15 before one at 09:30 gives a break of 15 minutes.
    const before = slots[index - 1]?.end ?? start
    const duration = minutesBetween(before, start)
    const lesson: Item = { type: 'SLOT', slotNum: slot, start, end }
    return duration > 0 ? [{ type: 'BREAK', duration, start: before, end: start }, lesson] : [lesson]
  })

/** A shift's school days, those with the same bells together. */
export function distribusiBlocks(shift: LessonHourShift, schoolDays: string[], dailyMax: Record<string, number> = {}) {
  // A day without a maximum keeps its slots, as each is compared with itself. A maximum of 0
  // empties the day, and `open` then drops it.
  const slotsOn = (day: string) => getShiftSlotsForDay(shift, day).filter(({ slot }) => slot <= (dailyMax[day] ?? slot))
  const open = week.filter((day) => schoolDays.includes(day) && slotsOn(day).length)
  // Days share a block if slot numbers, times and breaks all agree, so the first day can stand for
  // the rest below.
  return [...groupBy(open, (day) => JSON.stringify(itemsOf(slotsOn(day)))).values()].map((days) => {
    const slots = slotsOn(days[0]!)
    return {
      dayLabel: formatDayGroupLabel(days),
      subLabel: days.every((day) => shift.day_patterns?.[day]?.slots?.length) ? 'Pola khusus' : undefined,
      duration: minutesBetween(slots[0]!.start, slots[0]!.end),
      items: itemsOf(slots),
    }
  })
}

export function distribusiFileName(shifts: Pick<LessonHourShift, 'name'>[], period: string) {
  // A single shift named "Shift Pagi" gives "Shift_Pagi"; no shift, or one without a name, gives
  // "1Lembar".
  const part = shifts.length > 1 ? 'MultiShift_2Lembar' : shifts[0]?.name.replace(/[^a-z\d]/gi, '_') || '1Lembar'
  return `Distribusi_Jam_Pelajaran_${part}_${period.replace(/\s+/g, '_')}.pdf`
}
