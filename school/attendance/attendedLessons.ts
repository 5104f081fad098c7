import { isPresent, toAttendanceStatus, type AttendanceStatus } from '../../src/attendance/rules.ts'
import { text } from '../engine/action.ts'
import { clockIn, today, toMinutes, toTime } from '../engine/clock.ts'
import type { Doc } from '../engine/store.ts'
import { chance, hasHistory, skipsLesson } from '../seed/history.ts'
import { exitFrom } from '../student-affairs/permits.ts'
import type { Day, School } from './days.ts'
import { hoursOf, isPlanned, sessionsOf } from './sessionsOfDay.ts'

/** A student's part in one lesson that was held. */
export type Attended = {
  sesi_id: string
  mapel_id: string
  /** Lesson hours. */
  hours: number
  status: AttendanceStatus
  /** When the student was counted, or else when the lesson began, as `07:05`. */
  time: string
  note: string | null
}

/** Tells for the students of one class how they attended the lessons of a day. Each day's lessons are read once. */
export function lessonsOfClass({ records, shared }: School, kelas_id: unknown) {
  const tenant = shared.get('tenant', records.school)
  const held = new Map<string, ReturnType<typeof sessionsOf>>()
  function heldOn(date: string) {
    if (!held.has(date)) {
      // A school that counts days, not lessons, has only those of which somebody has taken the roll.
      const isSimple = tenant?.absensi_mode === 'SIMPLE'
      const all = isSimple ? records.find('attendance/sesi-absensi', { tanggal: date }) : sessionsOf(records, date)
      held.set(
        date,
        date > today() ? [] : all.filter((one) => one.kelas_id === kelas_id && one.mapel_id && !isPlanned(one)),
      )
    }
    return held.get(date)!
  }
  const clock = (moment: unknown) => clockIn(tenant?.timezone, text(moment)).slice(11)

  return (siswa_id: string, day: Day): Attended[] => {
    if (day.atWork) return []
    const rolls: Doc[] = records.find('attendance/absen-siswa', { siswa_id })
    const filled = records.find('attendance/backfill', { siswa_id, tanggal: day.date, sesi: 'KBM' })
    const lessons = heldOn(day.date).flatMap((session): Attended[] => {
      const start = session.waktu_mulai ? clock(session.waktu_mulai) : '07:00'
      const roll = rolls.find(({ sesi_id }) => sesi_id === session.id)
      const entered: Doc | undefined = filled.find(({ mapel_id }) => mapel_id === session.mapel_id) ?? roll
      const stored = entered?.is_terlambat ? 'TERLAMBAT' : toAttendanceStatus(entered?.status)
      const exit = isPresent(day.status) ? exitFrom(records, siswa_id, session) : undefined
      const isHere = isPresent(day.status) && !exit?.isSentHome
      // Who had to be elsewhere has not skipped the lesson.
      const excuse = exit ? 'IZIN' : isHere ? 'ALPA' : day.status
      // In a lesson that somebody has just opened, only those are present who have been counted.
      const isCounted = !session.is_new && hasHistory(siswa_id)
      const usual = isCounted ? (skipsLesson(siswa_id, day.date, session.slot_mulai) ? excuse : 'HADIR') : null
      const status = (stored === 'ALPA' ? excuse : stored) ?? (isHere ? usual : excuse)
      if (!status) return []
      const counted = toTime(toMinutes(start) + (chance(siswa_id, day.date) % 9))
      return [
        {
          sesi_id: session.id,
          mapel_id: text(session.mapel_id),
          hours: hoursOf(records, session),
          status,
          time: roll?.waktu_tap ? clock(roll.waktu_tap) : isPresent(status) ? counted : start,
          note: text(entered?.catatan) || exit?.note || (isHere ? null : day.note),
        },
      ]
    })
    // A backfill also tells of lessons that nobody had opened.
    const added = filled.filter(({ mapel_id }) => !lessons.some((lesson) => lesson.mapel_id === mapel_id))
    return [
      ...lessons,
      ...added.map(({ id, mapel_id, status, catatan = null }) => {
        return { sesi_id: id, mapel_id: text(mapel_id), hours: 1, status, time: '07:00', note: catatan }
      }),
    ]
  }
}

const gravity: AttendanceStatus[] = ['ALPA', 'SAKIT', 'IZIN', 'DISPEN', 'TERLAMBAT', 'HADIR']

/** Of two lessons or activities in one cell, the one to be worried about. */
export const worstOf = <Part extends Pick<Attended, 'status'>>(parts: Part[]) =>
  parts.toSorted((a, b) => gravity.indexOf(a.status) - gravity.indexOf(b.status))[0]
