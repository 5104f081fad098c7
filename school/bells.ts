import { toMinutes, toTime } from './clock.ts'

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
