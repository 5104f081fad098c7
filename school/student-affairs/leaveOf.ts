import { momentOf } from '../engine/clock.ts'
import type { Records, Row } from '../engine/store.ts'

export type Leave = Row<'piket/guru-izin'>
export type Period = Pick<Leave, 'tanggal_mulai' | 'tanggal_selesai' | 'jam_mulai' | 'jam_selesai'>
type Hours = { from: string; to: string }

export const covers = (period: Period, date: string, { from, to }: Hours) =>
  date >= period.tanggal_mulai &&
  date <= period.tanggal_selesai &&
  from < (period.jam_selesai || '24:00') &&
  to > (period.jam_mulai || '00:00')

/** The request that takes a teacher out of these hours: an approved one, else one that waits. */
export function leaveOf(records: Pick<Records, 'find'>, guru_id: unknown, date: string, hours: Hours) {
  const requests = records.find('piket/guru-izin', { guru_id }).filter((leave) => covers(leave, date, hours))
  return requests.find(({ status }) => status === 'DISETUJUI') ?? requests.find(({ status }) => status === 'PENDING')
}

/** The approved leave that takes a teacher away for a whole day. */
export const dayOffOf = (records: Pick<Records, 'find'>, guru_id: unknown, date: string) =>
  records
    .find('piket/guru-izin', { guru_id, status: 'DISETUJUI' })
    .find(
      (leave) => leave.tanggal_mulai <= date && date <= leave.tanggal_selesai && !leave.jam_mulai && !leave.jam_selesai,
    )

/** Whether a lesson was over when the leave was approved. */
const cameTooLate = ({ decided_at }: Leave, date: string, { to }: Hours) =>
  !!decided_at && Date.parse(decided_at) > Date.parse(momentOf(date, to))

/** Who comes in these hours when a teacher is asked for: he, or whoever stands in for him. That one may be away, too. */
export function whoComes(
  records: Pick<Records, 'find' | 'get'>,
  guru_id: unknown,
  date: string,
  hours: Hours,
  away: unknown[] = [],
): Row<'academic/guru'> | undefined {
  const leave = leaveOf(records, guru_id, date, hours)
  if (leave?.status !== 'DISETUJUI') return records.get('academic/guru', guru_id)
  // Nobody has missed a lesson that was over when he was asked to give it.
  if (cameTooLate(leave, date, hours) || away.includes(guru_id)) return undefined
  return whoComes(records, leave.guru_inval_id, date, hours, [...away, guru_id])
}

/**
 * What an approved leave makes of a lesson: the teacher is away, and perhaps another comes. A lesson that was held
 * before anybody approved it stays held.
 */
export function absenceOf(
  records: Pick<Records, 'find' | 'get'>,
  guru_id: unknown,
  date: string,
  hours: Hours,
  isHeld = false,
) {
  const leave = leaveOf(records, guru_id, date, hours)
  if (leave?.status !== 'DISETUJUI' || (isHeld && cameTooLate(leave, date, hours))) return undefined
  const inval = whoComes(records, guru_id, date, hours)
  return {
    guru_status: { SAKIT: 'SAKIT', DINAS_LUAR: 'PENUGASAN' }[leave.tipe_izin] ?? 'IZIN',
    ...(inval && { guru_pelaksana_id: inval.id, guru_pengganti_nama: inval.nama_guru }),
  }
}

/**
 * Whether a teacher stands in for one who is on leave: in all his lessons, or in some that the duty desk has given him.
 * Both have to read what the classes are to do.
 */
export function standsIn(records: Pick<Records, 'find' | 'get'>, leave: Leave, teacher: unknown) {
  if (!teacher || leave.guru_inval_id === teacher) return !!teacher
  return records.find('attendance/sesi-catatan').some(({ id, changes }) => {
    const [lesson, date] = [id.slice(0, -11), id.slice(-10)]
    const isMeant =
      changes.guru_pelaksana_id === teacher && leave.tanggal_mulai <= date && date <= leave.tanggal_selesai
    return isMeant && records.get('kurikulum/jadwal-kbm', lesson)?.guru_id === leave.guru_id
  })
}
