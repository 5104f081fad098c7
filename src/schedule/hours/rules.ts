import { getDayLabel } from '@/core/dates'
import { groupsOf } from '@/core/groups'
import { newId } from '@/core/ids'
import {
  DEFAULT_LESSON_HOUR_CONFIG,
  deriveShiftParams,
  generateJamSlots,
  getDefaultJamSlots,
  getShiftSlotsForDay,
  slotOfClass,
  type JadwalKbm,
  type LessonHourConfig,
  type LessonHourShift,
} from '@/schedule/rules'

import { impossibleTimes, patternOf } from './bells'
import { jamKbmConfigSchema } from './schema'

export { jamKbmConfigSchema }

/** What a school of this level starts from. */
export const startingConfig = (jenjang: string): LessonHourConfig => ({
  ...DEFAULT_LESSON_HOUR_CONFIG,
  shifts: DEFAULT_LESSON_HOUR_CONFIG.shifts.map((shift) => ({ ...shift, slots: getDefaultJamSlots(jenjang) })),
})

/** The fields that the user has changed. Only these are saved over what others may have changed meanwhile. */
export const changedFields = (before: LessonHourConfig, now: LessonHourConfig): Partial<LessonHourConfig> =>
  Object.fromEntries(
    Object.entries(now).filter(
      ([field, value]) => JSON.stringify(value) !== JSON.stringify(before[field as keyof LessonHourConfig]),
    ),
  )

export function addShift(config: LessonHourConfig): LessonHourConfig {
  const isFirstAfternoon = !config.shifts.some(({ id }) => id === 'siang')
  const { slot_duration } = deriveShiftParams(config.shifts[0]?.slots)
  const shift = {
    id: isFirstAfternoon ? 'siang' : newId(),
    name: isFirstAfternoon ? 'Shift Siang' : `Shift ${config.shifts.length + 1}`,
    ...patternOf(generateJamSlots('12:30', slot_duration, [{ afterSlot: 4, duration: 15 }], 6)),
  }
  return { ...config, operational_mode: 'MULTI', shifts: [...config.shifts, shift] }
}

/** How many lesson hours the bells of a weekday make room for. */
export const hoursOn = ({ shifts }: LessonHourConfig, day: string) =>
  Math.max(...shifts.map((shift) => getShiftSlotsForDay(shift, day).length))

/** A day that was open for all of its hours stays so when it is given more or fewer. */
export function changeShift(config: LessonHourConfig, shift: LessonHourShift, next: LessonHourShift): LessonHourConfig {
  const changed = { ...config, shifts: config.shifts.map((one) => (one === shift ? next : one)) }
  const limits = Object.entries(config.daily_max_jp ?? {}).map(([day, max]) => [
    day,
    max === hoursOn(config, day) ? hoursOn(changed, day) : max,
  ])
  return limits.length ? { ...changed, daily_max_jp: Object.fromEntries(limits) } : changed
}

/** Its classes go back to the usual shift. */
export function removeShift(config: LessonHourConfig, shiftId: string): LessonHourConfig {
  const shifts = config.shifts.filter(({ id }) => id !== shiftId)
  const kept = Object.entries(config.class_assignments).filter(([, id]) => id !== shiftId)
  return {
    ...config,
    ...(shifts.length === 1 && { operational_mode: 'SINGLE' }),
    shifts,
    class_assignments: Object.fromEntries(kept),
  }
}

/** How many lessons of each class lose their bell with these lesson hours, the most first: they are not held any more. */
export function lessonsWithoutBell(before: LessonHourConfig, now: LessonHourConfig, lessons: JadwalKbm[]) {
  const rings = (config: LessonHourConfig, { kelas_id, hari, slot_index }: JadwalKbm) =>
    !!slotOfClass(config, kelas_id, hari, slot_index)
  const lost = lessons.filter((lesson) => rings(before, lesson) && !rings(now, lesson))
  return groupsOf(lost, ({ kelas_id }) => kelas_id)
    .map(([kelas_id, rows]) => ({
      name: rows[0]!.Kelas?.nama_kelas ?? 'Satu kelas',
      lost: rows.length,
      all: lessons.filter((lesson) => lesson.kelas_id === kelas_id).length,
    }))
    .toSorted((a, b) => b.lost - a.lost)
}

/** Why these lesson hours cannot be saved, each with the shift and the day that it is about. */
export function problemsOf(config: LessonHourConfig): string[] {
  const place = (shift?: LessonHourShift, day?: string) =>
    shift ? `${shift.name || 'Shift tanpa nama'}${day ? `, ${getDayLabel(day)}` : ''}: ` : ''
  const refused = (jamKbmConfigSchema.safeParse(config).error?.issues ?? []).map(({ path, message }) => {
    const shift = path[0] === 'shifts' ? config.shifts[Number(path[1])] : undefined
    return place(shift, path[2] === 'day_patterns' ? String(path[3]) : undefined) + message
  })
  const impossible = config.shifts.flatMap((shift) =>
    Object.entries({ '': shift, ...shift.day_patterns }).flatMap(([day, { slots }]) =>
      impossibleTimes(slots).map((message) => place(shift, day) + message),
    ),
  )
  return [...new Set([...refused, ...impossible])]
}
