/*
 * Decides whether an intern is left out of grading, and with what label. The student's own status
 * is looked at first, then a teacher's claim; the result tells which of the two it was.
 * `progressOf` leaves exempt rows out of its counts by this answer.
 */
import { isAttending } from '@/students/rules'

export const SANGGAH_REASONS = {
  SISWA_KELUAR: { short: 'Siswa Keluar', label: 'Siswa Keluar / Mengundurkan Diri' },
  MUTASI_SEKOLAH: { short: 'Mutasi Sekolah', label: 'Siswa Pindah / Mutasi Sekolah' },
  DIBATALKAN_DUDI: { short: 'Dibatalkan DUDI', label: 'Penempatan PKL Dibatalkan DUDI' },
  TIDAK_HADIR_TOTAL: { short: 'Tidak Pernah Hadir', label: 'Siswa Tidak Pernah Hadir / Tanpa Keterangan' },
  LAINNYA: { short: 'Lainnya', label: 'Alasan Lainnya' },
}

/**
 * Follows the keys above, so a new reason there is accepted here at once.
 */
export type SanggahReason = keyof typeof SANGGAH_REASONS
type SanggahStatus = 'PENDING' | 'APPROVED' | 'REJECTED'

/** A teacher's claim that an intern is not to be graded. */
export type PklSanggah = {
  active?: boolean | null
  status?: SanggahStatus | null
  alasan?: string | null
  catatan?: string | null
  submitted_by_name?: string | null
}

type Standing = { siswa_status?: string | null; siswa_alasan_keluar?: string | null; pkl_sanggah?: PklSanggah | null }

type PklExemption = {
  exempted: boolean
  reasonLabel: string
  /** The student register says so. */
  isAutoMaster: boolean
  isSanggah: boolean
  sanggahStatus?: SanggahStatus
}

/** The register goes before any claim, and a claim exempts while it still waits for its review. */
export function getPklExemption({ siswa_status, siswa_alasan_keluar, pkl_sanggah: claim }: Standing): PklExemption {
  // Case and outer blanks do not matter: ` keluar ` becomes `KELUAR`, and a missing or blank
  // status counts as `AKTIF`.
  const status = siswa_status?.trim().toUpperCase() || 'AKTIF'
  if (!isAttending({ status })) {
    const reasonLabel = `Status Siswa: ${status}${siswa_alasan_keluar ? ` (${siswa_alasan_keluar})` : ''}`
    return { exempted: true, reasonLabel, isAutoMaster: true, isSanggah: false }
  }
  if (!claim?.active || claim.status === 'REJECTED') {
    return { exempted: false, reasonLabel: '', isAutoMaster: false, isSanggah: false }
  }
  // A reason outside the list is shown as it stands, and an active claim without a status is taken
  // as pending.
  return {
    exempted: true,
    reasonLabel: SANGGAH_REASONS[claim.alasan as SanggahReason]?.short ?? (claim.alasan || 'Disanggah Guru'),
    isAutoMaster: false,
    isSanggah: true,
    sanggahStatus: claim.status ?? 'PENDING',
  }
}
