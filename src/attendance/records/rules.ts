/** Days of one student; a late day counts under `TERLAMBAT` only. */
export type AttendanceCounts = {
  [Status in 'HADIR' | 'TERLAMBAT' | 'IZIN' | 'SAKIT' | 'ALPA']?: number | string | null
}

/** How many of the counted days a student was at school, in whole percent. */
export function attendancePercent({ HADIR, TERLAMBAT, IZIN, SAKIT, ALPA }: AttendanceCounts): number {
  const present = Number(HADIR ?? 0) + Number(TERLAMBAT ?? 0)
  const base = present + Number(IZIN ?? 0) + Number(SAKIT ?? 0) + Number(ALPA ?? 0)
  return base ? Math.round((present / base) * 100) : 0
}

/** A teacher's own month. */
export type RekapGuruBulanan = {
  HADIR: number
  TERLAMBAT: number
  IZIN: number
  SAKIT: number
  JAM_MASUK: string | null
}

/** A teacher in the month's standings, which the server ranks. */
export type TeacherLeaderboardEntry = {
  /** The teacher's. */
  id: string
  nama: string
  foto?: string | null
  points: number
  /** `AKTIF`, `BELUM_ADA_SESI`, or else absent. */
  status_keaktifan?: string
  /** Lessons held, of those that the timetable gives. */
  hadir_count?: number
  kbm_count?: number
  kbm_total?: number
  kbm_rate?: number
  /** Lessons with a journal, and their share in percent. */
  jurnal_count?: number
  jurnal_rate?: number
  gerbang_count?: number
}

type Viewer = { guruId?: string; userId?: string; name?: string }

const sameName = (a?: string, b?: string) => !!a?.trim() && a.trim().toLowerCase() === b?.trim().toLowerCase()

/** Whether an entry is the viewer's own. Some servers know people by name only. */
export const isOwnEntry = ({ id, nama }: TeacherLeaderboardEntry, { guruId, userId, name }: Viewer) =>
  (!!guruId && id === guruId) || (!!userId && id === userId) || sameName(nama, name)

/** `🥇`, and `#4` */
export const rankText = (rank: number) => ['🥇', '🥈', '🥉'][rank - 1] ?? `#${rank}`
