export type LessonSlot = { slot: number; start: string; end: string }

export type LessonBreak = { id: string; afterSlot: number; duration: number }
export type DayPattern = { start_time: string; slot_duration?: number; breaks?: LessonBreak[]; slots: LessonSlot[] }

export type LessonHourShift = {
  id: string
  name: string
  start_time?: string
  slot_duration?: number
  breaks?: LessonBreak[]
  slots: LessonSlot[]
  /** Weekdays that differ from the others, by their code. */
  day_patterns?: Record<string, DayPattern>
}

/** The school's lesson hours, as its own record keeps them. */
export type LessonHourConfig = {
  operational_mode?: 'SINGLE' | 'MULTI'
  shifts: LessonHourShift[]
  /** From class to shift. */
  class_assignments: Record<string, string>
  daily_max_jp?: Record<string, number>
}

/** Who gives a lesson every week, be it his own or a colleague's. */
export const teacherOf = (lesson: { guru_id?: string | null; guru_pelaksana_id?: string | null }) =>
  lesson.guru_pelaksana_id || lesson.guru_id

/** Bells of two shifts may cross by a few minutes without anybody being in two places. */
export const LEAST_OVERLAP = 10

/** A shift's lesson hours on a weekday. */
export function getShiftSlotsForDay(
  shift: LessonHourShift | null | undefined,
  day: string | null | undefined,
): LessonSlot[] {
  const pattern = shift?.day_patterns?.[(day ?? '').toUpperCase()]
  return pattern?.slots?.length ? pattern.slots : (shift?.slots ?? [])
}

/** The shift in which a class is taught. */
export function shiftOfClass(
  config: LessonHourConfig | null | undefined,
  kelasId: string | number | null | undefined,
): LessonHourShift | undefined {
  const id = config?.class_assignments?.[String(kelasId ?? '')] || 'pagi'
  return config?.shifts?.find((shift) => shift.id === id) ?? config?.shifts?.[0]
}

/** How long the activities before the first lesson last. */
const BEFORE_LESSONS = 30

/** The times of a shift's lesson hour on a weekday, or nothing where it has no such hour. */
export function slotOfShift(
  shift: LessonHourShift | null | undefined,
  day: string | null | undefined,
  slot: number,
): LessonSlot | undefined {
  const slots = getShiftSlotsForDay(shift, day)
  const own = slots.find((one) => one.slot === slot)
  if (own || slot !== 0 || !slots[0]) return own
  const { start } = slots[0]
  return { slot, start: minutesToTime(timeToMinutes(start) - BEFORE_LESSONS), end: start }
}

export const slotOfClass = (
  config: LessonHourConfig | null | undefined,
  kelasId: string | number | null | undefined,
  day: string | null | undefined,
  slot: number,
) => slotOfShift(shiftOfClass(config, kelasId), day, slot)

/** Midnight stands where no time is known. */
export const isKnownTime = (time: string | null | undefined): time is string => !!time && !/^00:00(:00)?$/.test(time)

type Timed = { kelas_id: string; hari: string; slot_index: number; jam_mulai: string; jam_selesai: string }

/**
 * A lesson keeps the times of the day on which it was written. The bells may have changed since, as they do for Ramadan. An
 * hour that has lost its bell has no time. A lesson that names no hour has only its own.
 */
export function atPresentBells<Row extends Timed>(rows: Row[], config: LessonHourConfig | null | undefined): Row[] {
  if (!config) return rows
  return rows.map((row) => {
    if (!row.slot_index && isKnownTime(row.jam_mulai)) return row
    const bell = slotOfClass(config, row.kelas_id, row.hari, row.slot_index)
    return { ...row, jam_mulai: bell?.start ?? '', jam_selesai: bell?.end ?? '' }
  })
}

/** Records from before the mode was kept tell it by their number of shifts. */
export const operationalMode = (config: LessonHourConfig) =>
  config.operational_mode ?? (config.shifts.length > 1 ? 'MULTI' : 'SINGLE')

/** What a school's record keeps of its lesson hours, unless it has never set any. */
export function lessonHoursOf(tenant: Record<string, unknown> | null | undefined): LessonHourConfig | null {
  const stored = tenant?.shift_jam_pelajaran as LessonHourConfig | null | undefined
  return stored?.shifts?.length ? stored : null
}

export function timeToMinutes(time: string | null | undefined) {
  const [hours, minutes] = (time ?? '').split(':').map(Number)
  return (hours || 0) * 60 + (minutes || 0)
}

const DAY = 24 * 60

/** Wraps past midnight. */
export function minutesToTime(minutes: number) {
  const ofDay = ((minutes % DAY) + DAY) % DAY
  return [Math.floor(ofDay / 60), ofDay % 60].map((part) => String(part).padStart(2, '0')).join(':')
}

export function generateJamSlots(
  startTime: string,
  length: number,
  breaks?: Pick<LessonBreak, 'afterSlot' | 'duration'>[] | null,
  count = 12,
): LessonSlot[] {
  let at = timeToMinutes(startTime)
  return Array.from({ length: count }, (_, index) => {
    const slot = { slot: index + 1, start: minutesToTime(at), end: minutesToTime(at + length) }
    at += length + (breaks?.find(({ afterSlot }) => afterSlot === slot.slot)?.duration ?? 0)
    return slot
  })
}

const pause = (afterSlot: number, duration: number) => ({ afterSlot, duration })

/** The usual bells of a school level. */
export function getDefaultJamSlots(jenjang?: string | null): LessonSlot[] {
  const level = (jenjang ?? '').toUpperCase()
  if (['SD', 'MI'].includes(level)) return generateJamSlots('07:00', 35, [pause(4, 20)], 10)
  if (['SMP', 'MTS'].includes(level)) return generateJamSlots('07:00', 40, [pause(4, 20), pause(7, 30)], 10)
  return generateJamSlots('07:00', 45, [pause(3, 20), pause(6, 40)])
}

/** What these slots were made from: the first one's start and length, and each gap as a break. */
export function deriveShiftParams(slots?: LessonSlot[] | null) {
  const first = slots?.[0]
  const length = timeToMinutes(first?.end) - timeToMinutes(first?.start)
  const breaks = (slots ?? []).flatMap((slot, index): LessonBreak[] => {
    const before = slots?.[index - 1]
    const duration = before ? timeToMinutes(slot.start) - timeToMinutes(before.end) : 0
    return before && duration > 0 ? [{ id: `break-${Date.now()}-${index}`, afterSlot: before.slot, duration }] : []
  })
  return { start_time: first?.start ?? '07:00', slot_duration: length > 0 ? length : 45, breaks }
}

export const DEFAULT_LESSON_HOUR_CONFIG: LessonHourConfig = {
  operational_mode: 'SINGLE',
  shifts: [{ id: 'pagi', name: 'Shift Reguler (Pagi)', slots: getDefaultJamSlots() }],
  class_assignments: {},
}
