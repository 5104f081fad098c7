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
