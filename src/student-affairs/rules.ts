import type { ListFilter } from '@/core/records'
import { getTenantToday } from '@/core/time'

/** A day may be kept as the moment when it begins at the school: by UTC that is on the day before. */
export const schoolDay = (date: string) => (date.includes('T') ? getTenantToday(new Date(date)) : date)

/** A student, as records about him carry him. */
export type StudentBrief = {
  id?: string
  nama_siswa: string
  nis?: string | null
  foto?: string | null
  kelas_id?: string | null
  Kelas?: { id?: string; nama_kelas: string } | null
}

export type ViolationStatus = 'BARU' | 'PERLU_PEMBINAAN' | 'DITINDAK' | 'SELESAI'

/** It keeps the name and points that its writer copied, so later changes of the catalogue leave it as it is. */
export type ViolationRecord = {
  id: string
  siswa_id: string
  jenis_pelanggaran: string
  poin: number
  keterangan: string
  /** `2026-12-26` */
  tanggal: string
  status: ViolationStatus
  Siswa?: StudentBrief | null
  JenisPelanggaran?: { nama_pelanggaran: string; poin: number } | null
}

/** The register of violations, or what it has of one student. */
export const violationsAddress = (siswaId?: string) =>
  `/kesiswaan/pelanggaran${siswaId ? `?siswa=${encodeURIComponent(siswaId)}` : ''}`

/** What one entry counts at most. More is a slip of the hand. */
export const MOST_POINTS = 500

export type ViolationType = { id: string; nama_pelanggaran: string; kategori: string; poin: number }
export type AchievementType = { id: string; nama_prestasi: string; kategori: string; poin: number }

export type AchievementRecord = {
  id: string
  siswa_id: string
  jenis_prestasi_id?: string | null
  nama_prestasi: string
  /** With the organiser. */
  keterangan: string
  poin: number
  tanggal: string
  tingkat_prestasi?: string | null
  Siswa?: StudentBrief | null
  Jenis?: { kategori: string } | null
}

export type LeaderboardEntry = { siswa_id?: string; nama_siswa: string; nama_kelas?: string | null; total_poin: number }

export type ViolationAnalytics = {
  /** The most disciplined classes first. */
  rombel_disiplin: { nama_kelas?: string; name?: string; status?: string; points?: number }[]
  /** The last twelve months, the oldest first; `bulan` is `2026-12`. */
  tren_bulanan?: { bulan: string; jumlah: number; poin: number }[]
}

/** What a late tap at the gate files. */
export const LATE_ARRIVAL = {
  jenis_pelanggaran: 'Terlambat Masuk Sekolah (Gerbang)',
  poin: 5,
  keterangan: 'Terdeteksi otomatis saat tap kartu di gerbang. Memerlukan tindakan pembinaan lapangan.',
  status: 'PERLU_PEMBINAAN',
} as const

/** What a late scan in a lesson files. Whoever was at the gate in time did not come late to school. */
export const LATE_FOR_LESSON = {
  ...LATE_ARRIVAL,
  jenis_pelanggaran: 'Terlambat Masuk Kelas',
  keterangan: 'Terdeteksi otomatis saat dipindai dalam sesi KBM. Memerlukan tindakan pembinaan lapangan.',
} as const

/** Filters by what still waits for the counsellors, which is more than one state. */
export const OPEN = 'AKTIF'

/** What lists of records about students can be narrowed to. */
export type StudentRecordFilter = ListFilter & {
  siswa_id?: string
  kelas_id?: string
  jurusan_id?: string
  tahun_pelajaran_id?: string
  semester_id?: string
  startDate?: string
  endDate?: string
}
export type ViolationFilter = StudentRecordFilter & { status?: string; jenis_pelanggaran?: string }
export type AchievementFilter = StudentRecordFilter & { tingkat_prestasi?: string; kategori?: string }
