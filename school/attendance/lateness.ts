import { delayOf } from '../../src/attendance/lesson/delay.ts'
import { getShiftSlotsForDay, lessonHoursOf, shiftOfClass } from '../../src/schedule/lessonHours.ts'
import { text, type Call } from '../engine/action.ts'
import { clockHere, clockIn, toMinutes, weekdayOf } from '../engine/clock.ts'
import type { Doc, Records } from '../engine/store.ts'

/**
 * How late one may be at the gate, and from which hour that counts. What teachers have no rule of their own for, is the
 * students', and what those have none for, is the system's.
 */
function gateRule(school: Partial<Doc>, isStaff: boolean, usual: unknown) {
  const own = isStaff ? [school.jam_masuk_guru_default, school.toleransi_keterlambatan_guru_menit] : []
  return {
    hour: text(own[0]) || text(school.jam_masuk_default) || '07:00',
    tolerance: Number(own[1] ?? school.toleransi_keterlambatan_menit ?? (usual || 15)),
  }
}

/** The first bell of a class in a later shift than the one for which the school has set the hour. */
function laterBell(school: Partial<Doc>, kelas_id: string | null | undefined) {
  const hours = lessonHoursOf(school)
  const shift = shiftOfClass(hours, kelas_id)
  if (!kelas_id || shift === shiftOfClass(hours, null)) return undefined
  return getShiftSlotsForDay(shift, weekdayOf(clockIn(school.timezone).slice(0, 10)))[0]?.start
}

type Comer = { isStaff: boolean; kelas_id?: string | null }

/** Whether a tap at the gate is late now. */
export function isLateAtGate(school: Partial<Doc>, { isStaff, kelas_id }: Comer, usual?: unknown) {
  const { hour: set, tolerance } = gateRule(school, isStaff, usual)
  const hour = laterBell(school, kelas_id) ?? set
  const seconds = toMinutes(clockIn(school.timezone).slice(11)) * 60 + new Date().getSeconds()
  return seconds > (toMinutes(hour) + tolerance) * 60
}

type Asked = Pick<Call, 'shared' | 'user'>
const schoolOf = ({ shared, user }: Asked): Partial<Doc> => shared.get('tenant', user.tenant_id) ?? {}

/** Whether a scan is late in a lesson that began so many minutes ago. */
export const isLateInLesson = (call: Asked, minutes: number) =>
  minutes > Number(schoolOf(call).toleransi_kbm_siswa_menit ?? 15)

type Lesson = { kelas_id?: string | null; waktu_mulai?: string | null; waktu_selesai?: string | null }

/** Whether a teacher is late who opens a lesson now. An activity that runs into it keeps him. */
export function isTeacherLate(call: Asked & { records: Records }, { kelas_id, waktu_mulai, waktu_selesai }: Lesson) {
  const [date, start] = clockHere(text(waktu_mulai)).split('T') as [string, string]
  const activities = call.records
    .find('kesiswaan/jadwal-kegiatan')
    .filter(
      (one) =>
        one.aktif !== false &&
        text(one.hari).includes(weekdayOf(date)) &&
        text(one.berlaku_mulai).slice(0, 10) <= date &&
        date <= (text(one.berlaku_sampai).slice(0, 10) || '9999') &&
        (one.target_semua_kelas || text(one.target_kelas_ids).split(',').includes(text(kelas_id))),
    )
  const end = waktu_selesai ? clockHere(waktu_selesai).slice(11) : start
  const deadline = delayOf(activities, { start, end })?.waktu_selesai ?? start
  const tolerance = Number(schoolOf(call).toleransi_kbm_guru_inval_menit ?? 10)
  return clockHere() > `${date}T${deadline}` && toMinutes(clockHere().slice(11)) - toMinutes(deadline) > tolerance
}
