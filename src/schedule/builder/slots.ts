import { ALL_DAY_CODES, SCHOOL_DAY_CODES, formatPukul } from '@/core/dates'
import {
  getDefaultJamSlots,
  isKnownTime,
  shiftOfClass,
  slotOfShift,
  timeToMinutes,
  type JadwalKbm,
  type LessonHourConfig,
} from '@/schedule/rules'

/** What a timetable shows in a cell: a lesson, an activity before the first hour, or a teacher's duty. */
export type ScheduleRow = JadwalKbm & {
  is_pembiasaan?: boolean
  /** An activity's first day, if that is still to come. */
  begins?: string
  /** Shown in the week of somebody whose lesson it is not. */
  isForeign?: boolean
  nama?: string | null
  nama_kegiatan?: string | null
  is_piket?: boolean
  pos_piket?: string | null
}

export type Period = { tahun_pelajaran_id: string; semester_id: string }
export type SlotTime = { start: string; end: string }
/** Nothing where the bell does not ring for this hour: no lesson can be given then. Without a class, any shift's counts. */
export type ResolveSlotTime = (kelasId: string | null | undefined, slot: number, day?: string) => SlotTime | undefined

export const BUILDER_SLOT_TIMES: Record<number, SlotTime> = {
  0: { start: '06:30', end: '07:00' },
  ...Object.fromEntries(getDefaultJamSlots().map(({ slot, start, end }) => [slot, { start, end }])),
}

export const BUILDER_SLOT_NUMBERS = Object.keys(BUILDER_SLOT_TIMES).map(Number)

export const slotsBetween = (first: number, last: number) =>
  Array.from({ length: Math.max(0, last - first + 1) }, (_, index) => first + index)

/** The hours for which the bell rings somewhere, and later ones where a lesson lies in them. */
export const slotsFor = (rows: ScheduleRow[], lastBell = BUILDER_SLOT_NUMBERS.at(-1)!) =>
  slotsBetween(
    0,
    rows.reduce((latest, row) => Math.max(latest, row.slot_index), lastBell),
  )

/** The number of the latest hour that any class has. */
export function lastBellOf(config: LessonHourConfig | null | undefined) {
  const days = config?.shifts.flatMap((shift) => [shift, ...Object.values(shift.day_patterns ?? {})]) ?? []
  const slots = days.flatMap((day) => day.slots.map(({ slot }) => slot))
  return slots.length ? Math.max(...slots) : undefined
}

/** A school that has set no lesson hours follows the usual ones. */
export const slotTimeResolver =
  (config: LessonHourConfig | null | undefined): ResolveSlotTime =>
  (kelasId, slot, day) => {
    if (!config) return BUILDER_SLOT_TIMES[slot]
    const shifts = kelasId ? [shiftOfClass(config, kelasId)] : config.shifts
    return shifts.map((shift) => slotOfShift(shift, day, slot)).find(Boolean)
  }

/** From the start of a lesson's first hour to the end of its last; empty where one of them has no bell. */
export function timeRange(resolve: ResolveSlotTime, kelasId: string | null | undefined, day: string, slots: number[]) {
  const [first, last] = [slots[0], slots.at(-1)].map((slot) => resolve(kelasId, slot ?? NaN, day))
  return first && last ? formatPukul(first.start, last.end) : ''
}

export const weekOrder = (day: string) => (ALL_DAY_CODES as string[]).indexOf(day)

export function schoolDaysOf(hariSekolah: unknown): string[] {
  if (!Array.isArray(hariSekolah) || !hariSekolah.length) return SCHOOL_DAY_CODES
  return hariSekolah.map(String).sort((a, b) => weekOrder(a) - weekOrder(b))
}

/** The weekdays of a timetable that is over are those of its lessons, too: a Saturday that has been given up since. */
export const daysWith = (rows: ScheduleRow[], days: string[]) =>
  schoolDaysOf([...new Set([...days, ...rows.flatMap(({ hari, is_pembiasaan }) => (is_pembiasaan ? [] : hari))])])

export const cellKey = (day: string, slot: number) => `${day}-${slot}`

/** When the lessons of an earlier semester were given: they have kept the bells of their time. */
export function timeOfRows(rows: (Pick<ScheduleRow, 'jam_mulai' | 'jam_selesai'> | undefined)[]) {
  const [start, end] = [rows[0]?.jam_mulai, rows.at(-1)?.jam_selesai]
  return isKnownTime(start) && isKnownTime(end) ? formatPukul(start, end) : ''
}

/** The pause between a slot and the one before it. */
export function breakBefore(slot: number, timeOf: (slot: number) => SlotTime | undefined) {
  const [start, end] = [timeOf(slot - 1)?.end, timeOf(slot)?.start]
  if (slot <= 1 || !start || !end) return undefined
  const minutes = timeToMinutes(end) - timeToMinutes(start)
  return minutes > 0 ? { start, end, minutes } : undefined
}

/** Who gives the lesson every week, perhaps for the colleague to whom it belongs. */
export const givenBy = (row: Pick<JadwalKbm, 'Guru' | 'GuruPelaksana'>) =>
  row.GuruPelaksana?.nama_guru || teacherName(row)

/** Whose lessons these are besides those who are listed: they have left, or are no teachers and stand in for one. */
export function othersTeaching(rows: readonly ScheduleRow[], listed: readonly { id: string }[]) {
  const known = new Set(listed.map(({ id }) => id))
  const all = rows.flatMap((row) => [
    [row.guru_id, teacherName(row)] as const,
    [row.guru_pelaksana_id, row.GuruPelaksana?.nama_guru] as const,
  ])
  const others = new Map(all.flatMap(([id, name]) => (id && name && !known.has(id) ? [[id, name]] : [])))
  return [...others].map(([id, nama_guru]) => ({ id, nama_guru }))
}

export const teacherName = ({ Guru }: Pick<JadwalKbm, 'Guru'>) => Guru?.nama_guru || Guru?.User?.full_name || ''
