import type { KbmSessionView } from '@/attendance/lesson/rules'
import { isPresent } from '@/attendance/rules'
import { formatPukul, formatTanggal } from '@/core/dates'
import { getTimezoneLabel } from '@/core/time'

export type TeacherLeaveRequest = {
  id: string
  guru_id: string
  /** `SAKIT`, `DINAS_LUAR`, or a kind that needs no letter. */
  tipe_izin: string
  /** `SEBAGIAN_SESI`, `MULTI_HARI`, otherwise one whole day. */
  tipe_durasi: string
  tanggal_mulai: string
  tanggal_selesai: string
  jam_mulai?: string | null
  jam_selesai?: string | null
  alasan: string
  instruksi_tugas?: string | null
  /** By the name of the class. */
  tugas_per_kelas?: Record<string, string> | null
  attachment_url?: string | null
  attachment_type?: string | null
  file_tugas_url?: string | null
  /** `PENDING`, `DISETUJUI` or `DITOLAK` */
  status: string
  guru_inval_id?: string | null
  catatan?: string | null
  created_at?: string
  Guru?: { nama_guru: string } | null
}

export type TouchedSession = {
  id: string
  nama_kelas: string
  nama_mapel: string
  jam_mulai: string
  jam_selesai: string
  /** Another request that covers it already. */
  existing_leave?: { status: string; tipe_izin: string } | null
}

/** The lessons that an absence touches, day by day. */
export type LeaveImpactPreview = { date: string; sessions: TouchedSession[] }[]

/** A teacher who is free during the absence. */
export type InvalRecommendation = { id: string; nama_guru: string; keterangan?: string | null }

/** `DINAS LUAR` */
export const leaveKindText = (tipe_izin: string) => tipe_izin.replace('_', ' ')

export type LeaveValues = {
  guru_id: string
  tipe_izin: string
  tipe_durasi: string
  tanggal_mulai: string
  tanggal_selesai: string
  jam_mulai: string
  jam_selesai: string
  alasan: string
  instruksi_tugas: string
  is_per_kelas: boolean
  tugas_per_kelas: Record<string, string>
  attachment_url: string
}

type When = Pick<
  LeaveValues,
  'guru_id' | 'tipe_durasi' | 'tanggal_mulai' | 'tanggal_selesai' | 'jam_mulai' | 'jam_selesai'
>

/** Only what the chosen duration asks for: times and a last day that were typed for another one are left out. */
export const leavePeriodOf = ({
  guru_id,
  tipe_durasi,
  tanggal_mulai,
  tanggal_selesai,
  jam_mulai,
  jam_selesai,
}: When) => ({
  ...(guru_id && { guru_id }),
  tanggal_mulai,
  tanggal_selesai: tipe_durasi === 'MULTI_HARI' ? tanggal_selesai : tanggal_mulai,
  ...(tipe_durasi === 'SEBAGIAN_SESI' && { jam_mulai, jam_selesai }),
})

export function leaveBodyOf(values: LeaveValues) {
  const { tipe_izin, tipe_durasi, alasan, instruksi_tugas, is_per_kelas } = values
  const tasks = Object.entries(values.tugas_per_kelas).filter(([, task]) => is_per_kelas && task.trim())
  const attachment_url = values.attachment_url.trim()
  return {
    ...leavePeriodOf(values),
    tipe_izin,
    tipe_durasi,
    alasan: alasan.trim(),
    instruksi_tugas,
    ...(tasks.length > 0 && { tugas_per_kelas: Object.fromEntries(tasks) }),
    ...(attachment_url && { attachment_url }),
    attachment_type: { DINAS_LUAR: 'surat_tugas', SAKIT: 'surat_dokter' }[tipe_izin] ?? 'keterangan',
  }
}

/** `26 Des 2026, 07.00–09.15 WIB`, or `26 Des 2026 – 28 Des 2026` */
export function leavePeriodText({ tanggal_mulai, tanggal_selesai, jam_mulai, jam_selesai }: TeacherLeaveRequest) {
  const days = [...new Set([tanggal_mulai, tanggal_selesai])].map((day) => formatTanggal(day)).join(' – ')
  return jam_mulai ? `${days}, ${formatPukul(jam_mulai, jam_selesai)} ${getTimezoneLabel()}` : days
}

const excuses = ['IZIN', 'SAKIT', 'PENUGASAN', 'INVAL']

export const isExcuse = (status: string) => excuses.includes(status)

/** The lessons that should have begun. Those that can still be saved come first, those that are explained last. */
export const waitingSessions = (sessions: KbmSessionView[]) => {
  // For a substitute the desk waits, whatever keeps the teacher away.
  const rank = ({ status, isReadyToOpen }: KbmSessionView) =>
    isExcuse(status.teacherStatus) ? 2 : isReadyToOpen ? 0 : 1
  return sessions
    .filter(
      ({ isReadyToOpen, isOverdue, isLive, isFinished }) => (isReadyToOpen || isOverdue) && !isLive && !isFinished,
    )
    .filter(({ status }) => !isPresent(status.teacherStatus))
    .sort((a, b) => rank(a) - rank(b))
}

const LOCK_MINUTES = 10

/** Who has reminded the teacher within the last ten minutes, if anybody. */
export function recentReminderOf({ session }: KbmSessionView, now: number) {
  const { last_wa_sent_at, last_wa_sent_by } = session.reminder_meta ?? session._summary?.reminder_meta ?? {}
  const minutes = Math.max(0, Math.floor((now - Date.parse(last_wa_sent_at ?? '')) / 60_000))
  return minutes < LOCK_MINUTES ? { by: last_wa_sent_by || 'Petugas', minutes } : undefined
}

export function monitorRowOf(view: KbmSessionView) {
  const known = (text: string, otherwise: string) => (text === '-' ? otherwise : text)
  const { Guru } = view.session
  return {
    kelas: known(view.kelas_nama, 'Kelas'),
    mapel: known(view.mapel_nama, 'Mata Pelajaran'),
    guru: known(view.guru_nama, 'Guru Pengajar'),
    guruId: view.guru_id || Guru?.id,
    hasPhone: !!(view.guru_no_hp || Guru?.telepon || Guru?.phone),
    time: formatPukul(view.jam_mulai, view.jam_selesai),
  }
}
