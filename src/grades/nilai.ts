/** A score as a sheet holds it: still a text while it is typed, null or empty when blank. */
export type Score = number | string | null

export const SUMATIF_SLOTS = [
  { key: 'sumatif_1', short: 'SUM 1', title: 'Sumatif 1', meaning: 'Ujian Harian / Lingkup Materi 1' },
  { key: 'sumatif_2', short: 'SUM 2', title: 'Sumatif 2', meaning: 'Ujian Harian / Tengah Semester (PTS)' },
  { key: 'sumatif_3', short: 'SUM 3', title: 'Sumatif 3', meaning: 'Ujian Harian / Lingkup Materi 3' },
  { key: 'sumatif_4', short: 'SUM 4', title: 'Sumatif 4', meaning: 'Ujian Harian / Lingkup Materi 4' },
  {
    key: 'sumatif_akhir',
    short: 'SUM AKHIR',
    title: 'Sumatif Akhir',
    meaning: 'Penilaian Akhir Semester (SAS / UAS / PAT)',
  },
] as const

export type SumatifSlot = (typeof SUMATIF_SLOTS)[number]['key']
export const SLOT_KEYS = SUMATIF_SLOTS.map(({ key }) => key)

/** One student's report grade in one subject and semester. `nilai` and `deskripsi` belong to the category mode. */
export type NilaiRapor = Record<SumatifSlot | 'nilai_rapor_final' | 'nilai', Score> &
  Record<'siswa_id' | 'nama' | 'nis' | 'deskripsi_cp' | 'deskripsi', string>

export type RaporPeriod = { tahun_pelajaran_id: string; semester_id: string }
export type ClassPeriod = RaporPeriod & { kelas_id: string }
export type StudentPeriod = RaporPeriod & { siswa_id: string }
/** Names one grade sheet. */
export type SheetKey = ClassPeriod & { mapel_id: string }

/** A grade as it is saved: the same value goes under several names. */
export type NilaiSaveRow = Record<SumatifSlot | 'nilai_akhir_sumatif' | 'nilai_rapor_final' | 'nilai', number | null> &
  Record<'siswa_id' | 'deskripsi_cp' | 'capaian_kompetensi' | 'catatan_deskripsi', string>

export function scoreOf(value: Score | undefined): number | null {
  if (value === null || value === undefined || value === '') return null
  return Number.isFinite(Number(value)) ? Number(value) : null
}

/** The five slots, each with what `read` gives for it. */
export const mapSlots = <Value>(read: (slot: SumatifSlot) => Value) =>
  Object.fromEntries(SLOT_KEYS.map((slot) => [slot, read(slot)])) as Record<SumatifSlot, Value>

type Scores = Partial<Record<SumatifSlot | 'nilai_rapor_final' | 'nilai', Score>>

/** The mean of the four formative scores. A 0 counts as blank. */
export function formativeMean({ sumatif_1, sumatif_2, sumatif_3, sumatif_4 }: Scores): number | null {
  const held = [sumatif_1, sumatif_2, sumatif_3, sumatif_4].map((score) => scoreOf(score) ?? 0).filter(Boolean)
  return held.length ? held.reduce((sum, score) => sum + score, 0) / held.length : null
}

// Tenths are not exact in binary: a sum that is 77.5 on paper may come out as 77.49999999999999.
const rounded = (value: number) => Math.round(Number(value.toFixed(6)))

/** Half formative mean, half final summative. Without either, the stored value stands. */
export function computeNilaiRaporFinal(row: Scores): number | null {
  const [mean, last] = [formativeMean(row), scoreOf(row.sumatif_akhir)]
  if (mean !== null && last !== null) return rounded((mean + last) / 2)
  const value = mean ?? last ?? scoreOf(row.nilai_rapor_final) ?? scoreOf(row.nilai)
  return value === null ? null : rounded(value)
}

export type FillStatus = 'completed' | 'partial' | 'empty'

/** One subject in one class, and how far its grades are filled in. */
export type GradeFillTask = {
  kelas_id: string
  mapel_id: string
  nama_kelas: string
  nama_mapel: string
  total_siswa: number
  siswa_terisi: number
  status: FillStatus
  /** Empty while nobody is assigned. */
  nama_guru: string
  /** The subject's pass mark, where the school has one. */
  kkm: number | null
}

export function fillPercentage({ total_siswa, siswa_terisi, status }: GradeFillTask) {
  if (!total_siswa) return status === 'completed' ? 100 : 0
  return Math.min(100, Math.round((siswa_terisi / total_siswa) * 100))
}

/** How far all teachers have come, as the curriculum office follows it. */
export type GradeMonitoring = {
  meta: Record<
    'total_guru' | 'guru_completed' | 'guru_partial' | 'guru_empty' | 'total_tasks' | 'completed_tasks' | 'percentage',
    number
  >
  teachers: {
    guru_id: string
    nama_guru: string
    nip: string | null
    percentage: number
    status: FillStatus
    total_tugas: number
    tuntas_tugas: number
    tasks: GradeFillTask[]
  }[]
}

/** A long code such as `PPLG_2024_X` is shown up to its first underscore. */
export const shownKodeMapel = (code: string) => (code.length > 10 ? code.split('_')[0]! : code)
