import {
  deriveShiftParams,
  generateJamSlots,
  minutesToTime,
  timeToMinutes,
  type DayPattern,
  type LessonBreak,
  type LessonSlot,
} from '@/schedule/rules'

// The edits of one school day: a shift's usual one, or a weekday's own. Its slots are the truth, so a break is a gap
// between two of them, and every edit moves what comes later by the difference.

export type Bells = { slots: LessonSlot[]; breaks?: LessonBreak[] }

export type TimelineRow =
  | ({ kind: 'SLOT'; length: number } & LessonSlot)
  | { kind: 'BREAK'; pause: LessonBreak; start: string; end: string }

export const MOST_SLOTS = 20
const NEW_BREAK = 15

const lengthOf = ({ start, end }: LessonSlot) => timeToMinutes(end) - timeToMinutes(start)
const later = (time: string, minutes: number) => minutesToTime(timeToMinutes(time) + minutes)
const inOrder = (slots: LessonSlot[]) => [...slots].sort((a, b) => a.slot - b.slot)

/** The gaps, under the ids that the breaks have been kept with. */
export const breaksOf = ({ slots, breaks = [] }: Bells): LessonBreak[] =>
  deriveShiftParams(inOrder(slots)).breaks.map((gap) => ({
    ...gap,
    id: breaks.find(({ afterSlot }) => afterSlot === gap.afterSlot)?.id ?? `break-${gap.afterSlot}`,
  }))

/** These slots with what is kept beside them. */
export const patternOf = (slots: LessonSlot[], breaks?: LessonBreak[]): DayPattern => ({
  ...deriveShiftParams(inOrder(slots)),
  breaks: breaksOf({ slots, breaks }),
  slots,
})

export function timelineOf(bells: Bells): TimelineRow[] {
  const breaks = breaksOf(bells)
  return inOrder(bells.slots).flatMap((slot): TimelineRow[] => {
    const lesson = { kind: 'SLOT' as const, ...slot, length: lengthOf(slot) }
    const pause = breaks.find(({ afterSlot }) => afterSlot === slot.slot)
    return pause ? [lesson, { kind: 'BREAK', pause, start: slot.end, end: later(slot.end, pause.duration) }] : [lesson]
  })
}

const moveAfter = (slots: LessonSlot[], last: number, minutes: number) =>
  slots.map((one) =>
    one.slot > last ? { ...one, start: later(one.start, minutes), end: later(one.end, minutes) } : one,
  )

/** A new start moves the whole hour; a new end changes its length. */
export function setSlotTime({ slots, breaks }: Bells, slot: number, edge: 'start' | 'end', time: string) {
  const minutes = timeToMinutes(time) - timeToMinutes(slots.find((one) => one.slot === slot)?.[edge] ?? time)
  if (edge === 'start') return patternOf(moveAfter(slots, slot - 1, minutes), breaks)
  const changed = slots.map((one) => (one.slot === slot ? { ...one, end: time } : one))
  return patternOf(moveAfter(changed, slot, minutes), breaks)
}

export function setBreakLength(bells: Bells, id: string, minutes: number) {
  const pause = breaksOf(bells).find((one) => one.id === id)
  return patternOf(
    pause ? moveAfter(bells.slots, pause.afterSlot, minutes - pause.duration) : bells.slots,
    bells.breaks,
  )
}

export const addBreak = ({ slots, breaks }: Bells, afterSlot: number) =>
  patternOf(moveAfter(slots, afterSlot, NEW_BREAK), breaks)

export const removeBreak = (bells: Bells, id: string) => setBreakLength(bells, id, 0)

/** Gives every hour this length. The day begins when it did, and the breaks stay as long. */
export function setSlotLength(bells: Bells, minutes: number) {
  const { start_time } = deriveShiftParams(inOrder(bells.slots))
  return patternOf(generateJamSlots(start_time, minutes, breaksOf(bells), bells.slots.length), bells.breaks)
}

export function addSlot({ slots, breaks }: Bells) {
  const { start_time, slot_duration } = deriveShiftParams(inOrder(slots))
  const last = inOrder(slots).at(-1)
  const start = last?.end ?? start_time
  return patternOf([...slots, { slot: (last?.slot ?? 0) + 1, start, end: later(start, slot_duration) }], breaks)
}

export const removeLastSlot = ({ slots, breaks }: Bells) => patternOf(inOrder(slots).slice(0, -1), breaks)

/** What no bell can ring. */
export const impossibleTimes = (slots: LessonSlot[]) =>
  inOrder(slots).flatMap((one, index, all) => {
    const before = all[index - 1]
    if (lengthOf(one) <= 0) return `JP ${one.slot} harus selesai setelah jam mulainya`
    return before && one.start < before.end ? `JP ${one.slot} dimulai sebelum JP ${before.slot} selesai` : []
  })
