import { ALL_DAY_CODES, SCHOOL_DAY_CODES } from '@/core/dates'
import { getDefaultJamSlots, slotOfClass, timeToMinutes, type JadwalKbm, type LessonHourConfig } from '@/schedule/rules'

/** What a timetable shows in a cell: a lesson, an activity before the first hour, or a teacher's duty. */
export type ScheduleRow = JadwalKbm & {
  is_pembiasaan?: boolean
  /** Shown in the week of somebody whose lesson it is not. */
  isForeign?: boolean
  nama?: string | null
  nama_kegiatan?: string | null
  is_piket?: boolean
  pos_piket?: string | null
}

export type Period = { tahun_pelajaran_id: string; semester_id: string }
export type SlotTime = { start: string; end: string }
export type ResolveSlotTime = (kelasId: string | null | undefined, slot: number, day?: string) => SlotTime

export const BUILDER_SLOT_TIMES: Record<number, SlotTime> = {
  0: { start: '06:30', end: '07:00' },
  ...Object.fromEntries(getDefaultJamSlots().map(({ slot, start, end }) => [slot, { start, end }])),
}

export const BUILDER_SLOT_NUMBERS = Object.keys(BUILDER_SLOT_TIMES).map(Number)

export const slotsBetween = (first: number, last: number) =>
  Array.from({ length: Math.max(0, last - first + 1) }, (_, index) => first + index)

/** The usual slots, and later ones where a lesson lies in them. */
export function slotsFor(rows: ScheduleRow[]) {
  const last = rows.reduce((latest, row) => Math.max(latest, row.slot_index), 0)
  return last < BUILDER_SLOT_NUMBERS.length ? BUILDER_SLOT_NUMBERS : slotsBetween(0, last)
}

export const slotTimeResolver =
  (config: LessonHourConfig | null | undefined): ResolveSlotTime =>
  (kelasId, slot, day) => {
    const { start, end } = slotOfClass(config, kelasId, day, slot) ??
      BUILDER_SLOT_TIMES[slot] ?? { start: '07:00', end: '07:45' }
    return { start, end }
  }

export const weekOrder = (day: string) => (ALL_DAY_CODES as string[]).indexOf(day)

export function schoolDaysOf(hariSekolah: unknown): string[] {
  if (!Array.isArray(hariSekolah) || !hariSekolah.length) return SCHOOL_DAY_CODES
  return hariSekolah.map(String).sort((a, b) => weekOrder(a) - weekOrder(b))
}

export const cellKey = (day: string, slot: number) => `${day}-${slot}`

/** Servers write midnight where they know no time. */
export const isKnownTime = (time: string | null | undefined): time is string => !!time && !/^00:00(:00)?$/.test(time)

/** The pause between a slot and the one before it. */
export function breakBefore(slot: number, timeOf: (slot: number) => SlotTime) {
  if (slot <= 1) return undefined
  const [start, end] = [timeOf(slot - 1).end, timeOf(slot).start]
  const minutes = timeToMinutes(end) - timeToMinutes(start)
  return minutes > 0 ? { start, end, minutes } : undefined
}

export const teacherName = ({ Guru }: Pick<JadwalKbm, 'Guru'>) => Guru?.nama_guru || Guru?.User?.full_name || ''
