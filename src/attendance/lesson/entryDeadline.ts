import { ALL_DAY_CODES, type WeekdayCode } from '@/core/dates'
import { weekdayIndex } from '@/core/days'
import { parseListField } from '@/core/delimited'
import { getTenantToday } from '@/core/time'
import { isInWeek, type JadwalKegiatan } from '@/schedule/rules'

import { delayOf } from './delay'

/** `07:15` in minutes; nothing for a text that is no time. */
export function minutesOf(time?: string | null) {
  if (!time?.includes(':')) return undefined
  const [hours, minutes] = time.split(':').map(Number) as [number, number]
  return Number.isNaN(hours + minutes) ? undefined : hours * 60 + minutes
}

/** The school's weekday. The list begins with Monday. */
export const today = () => ALL_DAY_CODES[weekdayIndex(getTenantToday())]!

const toTime = (minutes: number) => new Date(minutes * 60_000).toISOString().slice(11, 16)

type Lesson = { jam_mulai: string; jam_selesai?: string; kelas_id?: string | null }

/**
 * By when a teacher has to be in his class: the lesson's start, or the end of a school activity that runs into it.
 */
export function computeTeacherEntryDeadline(
  { jam_mulai, jam_selesai, kelas_id }: Lesson,
  activities: JadwalKegiatan[],
  now: number,
  day: WeekdayCode = today(),
) {
  const start = minutesOf(jam_mulai)
  if (start === undefined) return undefined
  const end = toTime(minutesOf(jam_selesai) ?? start + 45)

  const date = getTenantToday()
  function concerns(activity: JadwalKegiatan) {
    const classes = parseListField(activity.target_kelas_ids)
    return (
      isInWeek(activity, date) &&
      (activity.berlaku_mulai ?? '').slice(0, 10) <= date &&
      parseListField(activity.hari).some((code) => code.toUpperCase() === day) &&
      (!kelas_id || activity.target_semua_kelas !== false || !classes.length || classes.includes(kelas_id))
    )
  }
  const last = delayOf(activities.filter(concerns), { start: toTime(start), end })
  const deadline = last?.waktu_selesai ?? jam_mulai
  const late = now - minutesOf(deadline)!
  return {
    status: late > 0 ? ('TERLAMBAT' as const) : ('AMAN' as const),
    menit: Math.max(0, late),
    deadline,
    kegiatanNama: last?.nama ?? null,
    kegiatanMulai: last?.waktu_mulai ?? null,
  }
}
