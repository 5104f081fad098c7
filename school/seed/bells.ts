import { clockHere, openedAt, toMinutes, toTime, weekdayOf } from '../engine/clock.ts'

const START = '07:00'
const LESSON = 45
/** After the fourth and the eighth lesson. */
const breaks = [
  { id: 'istirahat-1', afterSlot: 4, duration: 15 },
  { id: 'istirahat-2', afterSlot: 8, duration: 30 },
]

function slots(count: number) {
  let at = toMinutes(START)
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
      start_time: START,
      slot_duration: LESSON,
      breaks,
      slots: slots(10),
      day_patterns: { JUMAT: { start_time: START, slot_duration: LESSON, breaks, slots: slots(6) } },
    },
  ],
  class_assignments: {},
  daily_max_jp: { SENIN: 10, SELASA: 10, RABU: 10, KAMIS: 10, JUMAT: 6, SABTU: 6, MINGGU: 6 },
})

/** Two lessons without a break between them. */
const PAIR = 2 * LESSON

/**
 * Which weekday's lessons are given on a date, and how far its times are moved. A school day stands as it is written.
 * Whoever first looks at the school in the evening or on a Sunday comes into the middle of a day: some lessons are over,
 * some run, some are to come. From then on time passes as on any other day.
 */
export function lessonsOn(date: string, isSchoolDay: boolean) {
  const weekday = weekdayOf(date)
  const [day, clock] = clockHere(openedAt()).split('T') as [string, string]
  if (day !== date) return { hari: weekday, moved: 0 }
  const hari = isSchoolDay || !/SABTU|MINGGU/.test(weekday) ? weekday : 'SENIN'
  const hours = slots(hari === 'JUMAT' ? 6 : 10)
  if (isSchoolDay && hours[0]!.start <= clock && clock < hours.at(-1)!.end) return { hari, moved: 0 }

  const times = hours.map(({ start }) => toMinutes(start))
  const [first, last] = [times[0]!, times.at(-2)!]
  const middle = times[hari === 'JUMAT' ? 2 : 4]!
  const minutes = toMinutes(clock)
  const begun = minutes - (minutes % PAIR)
  const latest = toMinutes('23:59') - PAIR - last
  // Early and late in the night, the day before or after would not fit: then the first or the last lessons run.
  const running = begun - middle + first < 0 ? first : begun - middle > latest ? last : middle
  return { hari, moved: Math.min(begun - running, latest) }
}
