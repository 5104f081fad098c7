import { toMinutes, toTime, weekdayOf } from './clock.ts'

const LESSON = 45
/** After the fourth and the eighth lesson. */
const breaks = [
  { id: 'istirahat-1', afterSlot: 4, duration: 15 },
  { id: 'istirahat-2', afterSlot: 8, duration: 30 },
]

function slots(start: string, count: number) {
  let at = toMinutes(start)
  return Array.from({ length: count }, (_, index) => {
    const slot = { slot: index + 1, start: toTime(at), end: toTime(at + LESSON) }
    at += LESSON + (breaks.find(({ afterSlot }) => afterSlot === slot.slot)?.duration ?? 0)
    return slot
  })
}

/** When the bell rings: ten lessons a day, six on Fridays. */
export const lessonHours = () => ({
  operational_mode: 'SINGLE',
  shifts: [
    {
      id: 'pagi',
      name: 'Shift Reguler (Pagi)',
      start_time: '07:00',
      slot_duration: LESSON,
      breaks,
      slots: slots('07:00', 10),
      day_patterns: { JUMAT: { start_time: '07:00', slot_duration: LESSON, breaks, slots: slots('07:00', 6) } },
    },
  ],
  class_assignments: {},
  daily_max_jp: { SENIN: 10, SELASA: 10, RABU: 10, KAMIS: 10, JUMAT: 6, SABTU: 6, MINGGU: 6 },
})

const schoolDays = ['SENIN', 'SELASA', 'RABU', 'KAMIS', 'JUMAT']
const opens = toMinutes('06:00')
const closes = toMinutes('15:15')
/** The fifth and sixth lesson take an hour and a half. */
const middle = toMinutes('10:15')

/**
 * Which day's lessons are given on a date, and how far their times are moved. Whoever tries the school in the evening
 * or on a Sunday finds it in the middle of a Monday; at school hours everything stands at its time.
 */
export function lessonsOn(date: string, now: string) {
  const weekday = weekdayOf(date)
  if (!now.startsWith(date)) return { hari: weekday, moved: 0 }
  const minutes = toMinutes(now.slice(11))
  const isOpen = schoolDays.includes(weekday) && minutes >= opens && minutes < closes
  const moved = minutes - (minutes % 60) - middle
  const [earliest, latest] = [-toMinutes('07:00'), toMinutes('23:59') - closes]
  return {
    hari: schoolDays.includes(weekday) ? weekday : 'SENIN',
    moved: isOpen ? 0 : Math.max(earliest, Math.min(moved, latest)),
  }
}
