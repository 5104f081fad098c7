import { ALL_DAY_CODES, type WeekdayCode } from '@/core/dates'
import { weekdayIndex } from '@/core/days'
import { parseListField } from '@/core/delimited'
import { getTenantToday } from '@/core/time'
import { isJadwalKegiatanActive, type JadwalKegiatan } from '@/schedule/rules'

/** `07:15` in minutes; nothing for a text that is no time. */
export function minutesOf(time?: string | null) {
  if (!time?.includes(':')) return undefined
  const [hours, minutes] = time.split(':').map(Number) as [number, number]
  return Number.isNaN(hours + minutes) ? undefined : hours * 60 + minutes
}

/** The school's weekday. The list begins with Monday. */
export const today = () => ALL_DAY_CODES[weekdayIndex(getTenantToday())]!

type Lesson = { jam_mulai: string; jam_selesai?: string; kelas_id?: string | null }

/** What ends the school day keeps no teacher from his lesson. */
const isGoingHome = ({ jenis_kegiatan, nama }: JadwalKegiatan) =>
  jenis_kegiatan?.toUpperCase() === 'APEL_SORE' || /pulang|apel_sore|apel\s*sore/i.test(nama ?? '')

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
  const end = minutesOf(jam_selesai) ?? start + 45

  function runsIntoLesson(activity: JadwalKegiatan) {
    const { hari, target_semua_kelas, waktu_mulai, waktu_selesai } = activity
    const classes = parseListField(activity.target_kelas_ids)
    const isForClass = !kelas_id || target_semua_kelas !== false || !classes.length || classes.includes(kelas_id)
    return (
      isJadwalKegiatanActive(activity) &&
      !isGoingHome(activity) &&
      parseListField(hari).some((code) => code.toUpperCase() === day) &&
      isForClass &&
      (minutesOf(waktu_selesai) ?? 0) > start! &&
      (minutesOf(waktu_mulai) ?? 0) < end
    )
  }
  const last = activities
    .filter(runsIntoLesson)
    .toSorted((a, b) => minutesOf(b.waktu_selesai)! - minutesOf(a.waktu_selesai)!)[0]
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
