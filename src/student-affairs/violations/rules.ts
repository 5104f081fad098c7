/*
 * Sums violation records by group and by student, and makes the small decisions around them:
 * tones, who awaits coaching, how a note grows. sumsByStudent builds on ranked, which weighs each
 * record with pointsOf. Nothing here is stored or changed in the records that come in.
 */
import { groupsOf } from '@/core/groups'
import type { StudentBrief, ViolationRecord, ViolationStatus } from '@/student-affairs/rules'

export const violationStates = {
  BARU: { label: 'Baru', tone: 'info' },
  PERLU_PEMBINAAN: { label: 'Perlu Pembinaan', tone: 'warning' },
  DITINDAK: { label: 'Ditindak', tone: 'purple' },
  SELESAI: { label: 'Selesai', tone: 'success' },
} as const satisfies Record<ViolationStatus, { label: string; tone: string }>

/**
 * '15' counts as 15. Missing or unreadable points count as 0, or one such record would turn a
 * whole sum into NaN.
 */
export const pointsOf = ({ poin }: { poin?: unknown }) => Number(poin) || 0
/**
 * 50 is already danger, 49 still a warning.
 */
export const pointsTone = (points: number) => (points >= 50 ? 'danger' : 'warning')

/** The groups with their points, the highest first. Equal ones stay in the order in which they first occur. */
export function ranked(records: ViolationRecord[], keyOf: (record: ViolationRecord) => string | undefined) {
  // Records without a key gather under '', which the filter then drops.
  return groupsOf(records, (record) => keyOf(record) ?? '')
    .filter(([key]) => key)
    .map(([key, rows]) => ({ key, rows, points: rows.reduce((sum, row) => sum + pointsOf(row), 0) }))
    .sort((a, b) => b.points - a.points)
}

export type StudentSum = {
  id: string
  Siswa?: StudentBrief | null
  count: number
  open: number
  points: number
  latest: string
}

/**
 * The days are sorted as text, on a copy, so they must be written year first.
 */
export const sumsByStudent = (records: ViolationRecord[]): StudentSum[] =>
  ranked(records, ({ siswa_id }) => siswa_id).map(({ key, rows, points }) => ({
    id: key,
    Siswa: rows[0]!.Siswa,
    count: rows.length,
    open: rows.filter(({ status }) => status !== 'SELESAI').length,
    points,
    latest: rows
      .map(({ tanggal }) => tanggal)
      .sort()
      .at(-1)!,
  }))

/**
 * Both must hold: other kinds with this status stay out.
 */
export const awaitsCoaching = ({ status, jenis_pelanggaran }: ViolationRecord) =>
  status === 'PERLU_PEMBINAAN' && /terlambat/i.test(jenis_pelanggaran)

/** The action stands behind what was noted before. */
export const noteWithAction = (note: string, action: string) => `${note ? `${note} | ` : ''}[TINDAKAN]: ${action}`
