import type { StudentBrief } from '@/student-affairs/rules'

export type Visibility = 'SENSITIVE' | 'LIMITED' | 'PUBLIC'

export type Kept = {
  id: string
  siswa_id: string
  Siswa?: StudentBrief | null
  /** It lies in the recycle bin. */
  isDeleted?: boolean
}

/** The master case, which ties together the other records of one problem. */
export type KasusBK = Kept & {
  judul: string
  kategori: 'KEDISIPLINAN' | 'AKADEMIS' | 'PRIBADI' | 'SOSIAL'
  prioritas: 'RENDAH' | 'SEDANG' | 'TINGGI'
  status: 'TERBUKA' | 'PROSES' | 'RUJUKAN' | 'SELESAI'
  visibility: Visibility
  tanggal_kasus: string
  created_at?: string
  keterangan?: string | null
  catatan_selesai?: string | null
  closed_at?: string | null
}

export type Konseling = Kept & {
  tanggal: string
  tipe: 'INDIVIDU' | 'KELOMPOK' | 'KARIR'
  masalah: string
  solusi?: string | null
  status: 'PROSES' | 'SELESAI'
  visibility: Visibility
  kasus_bk_id?: string | null
  Petugas?: { full_name: string } | null
  KasusBK?: { id: string; judul: string } | null
}

/** Parents are asked to come to the school. */
export type Pemanggilan = Kept & {
  alasan: string
  tanggal_pemanggilan: string
  waktu_pertemuan?: string | null
  tempat_pertemuan?: string | null
  status: 'BARU' | 'DIKIRIM' | 'HADIR' | 'TIDAK_HADIR'
  /** The minutes of the meeting. */
  keterangan_pertemuan?: string | null
  kasus_bk_id?: string | null
}

type Open = { status?: string; siswa_id?: string; tanggal_pemanggilan?: string }

/** What still waits for the counsellors. Parents who stayed away wait for their next summons. */
export function openOnes<Row>(all: readonly Row[]): Row[] {
  const rows = all as readonly (Row & Open)[]
  return rows.filter(({ status, siswa_id, tanggal_pemanggilan: day = '' }) =>
    status === 'TIDAK_HADIR'
      ? !rows.some((later) => later.siswa_id === siswa_id && (later.tanggal_pemanggilan ?? '') > day)
      : status !== 'SELESAI' && status !== 'HADIR',
  )
}

export type HomeVisit = Kept & {
  tanggal: string
  alasan: string
  hasil?: string | null
  foto_dokumen_id?: string | null
}

export type Asesmen = Kept & {
  tanggal: string
  nama_asesmen: string
  hasil_skor?: string | null
  keterangan?: string | null
  dokumen_id?: string | null
  Petugas?: { full_name: string } | null
}

/** A case is handed to somebody outside the counselling desk. Its student is that of the case. */
export type Rujukan = Kept & {
  kasus_bk_id: string
  pihak_rujukan: string
  tanggal_rujukan: string
  alasan_rujukan: string
  progres_terakhir?: string | null
  KasusBK?: { id: string; judul: string } | null
}

/** One change of a counselling record. A new record has no old value, a deleted one no new value. */
export type BkAuditLog = {
  id: string
  action: string
  entity: string
  entity_id: string
  created_at: string
  User?: { full_name: string } | null
  oldValue?: Record<string, unknown> | null
  newValue?: Record<string, unknown> | null
}

export const CASE_CATEGORY_LABELS = {
  KEDISIPLINAN: 'Kedisiplinan',
  AKADEMIS: 'Akademis',
  PRIBADI: 'Pribadi',
  SOSIAL: 'Sosial',
} satisfies Record<KasusBK['kategori'], string>

export const CASE_PRIORITY_LABELS = {
  RENDAH: 'Rendah',
  SEDANG: 'Sedang',
  TINGGI: 'Tinggi (Darurat)',
} satisfies Record<KasusBK['prioritas'], string>

export const CASE_STATUS_LABELS = {
  TERBUKA: 'Terbuka',
  PROSES: 'Pendampingan',
  RUJUKAN: 'Rujukan',
  SELESAI: 'Selesai',
} satisfies Record<KasusBK['status'], string>

export const KONSELING_TYPE_LABELS = {
  INDIVIDU: 'Konseling Individu',
  KELOMPOK: 'Konseling Kelompok',
  KARIR: 'Konseling Karir',
} satisfies Record<Konseling['tipe'], string>

export const VISIBILITY_LABELS = {
  SENSITIVE: 'Sensitif (Hanya BK)',
  LIMITED: 'Terbatas (BK + Wali Kelas)',
  PUBLIC: 'Publik (Seluruh Guru)',
} satisfies Record<Visibility, string>

/** What happened to a student: `VIOLATION`, `ACHIEVEMENT`, `COUNSELING`, `SUMMONS`, `HOMEVISIT`, `CASE_OPEN`, `CASE_CLOSE`. */
export type RiskEvent = { type: string; date?: string; title: string; description?: string | null }

/** How much a student was at risk at one time. */
export type RiskPoint = {
  date: string
  /** `LOW`, `MEDIUM`, `HIGH` or `CRITICAL` */
  risk_level?: string | null
  risk_score: number
  violations_score: number
  achievement_score: number
  /** Absences without a reason in the last 30 days. */
  alpa_count: number
  active_cases: number
  events?: RiskEvent[] | null
}

/** The oldest first. */
export type RiskTrend = { snapshots: RiskPoint[]; events: RiskEvent[] }

export function riskTone(level: string) {
  if (level === 'CRITICAL' || level === 'HIGH') return 'danger'
  return level === 'MEDIUM' ? 'warning' : 'success'
}

/** One student of the early-warning list. */
export type EwsRiskStudent = {
  id: string
  nama_siswa: string
  nis: string
  kelas: string
  riskLevel: string
  riskScore: number
  /** In points. */
  violations: number
  /** Absences without a reason in the last 30 days. */
  alpaCount: number
}

/** A figure that nobody has told is absent, never zero. */
export type BpbkStats = Partial<
  Record<'criticalStudentsCount' | 'activeCasesCount' | 'activeCounselingCount' | 'pendingCallsCount', number>
>
