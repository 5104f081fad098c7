/** One learning goal. */
export type TujuanPembelajaran = {
  id?: string
  kode_tp: string
  judul_materi: string
  deskripsi_tp: string
  alokasi_jp: number
  /** From 1. */
  urutan: number
  is_completed: boolean
}

/** A teacher's learning goals for one subject and phase, in the order in which they are taught. */
export type Atp = {
  id: string
  guru_id: string
  mapel_id: string
  fase: string
  nama_atp: string
  total_alokasi_jp: number
  status: string
  TujuanPembelajaran: TujuanPembelajaran[]
}

export type AtpBody = Omit<Atp, 'id' | 'TujuanPembelajaran'> & {
  id?: string
  tujuan_pembelajaran: TujuanPembelajaran[]
}
export type AtpFilter = { guru_id?: string; mapel_id?: string; fase?: string }

/** A ready-made flow. */
export type AtpTemplate = {
  id: string
  nama_template: string
  fase: string
  nama_mapel_ref: string
  sumber?: string | null
  deskripsi?: string | null
  total_alokasi_jp?: number | null
  TpTemplate: Partial<TujuanPembelajaran>[]
}

export const PHASE_GRADES = {
  A: 'Kelas 1-2 SD',
  B: 'Kelas 3-4 SD',
  C: 'Kelas 5-6 SD',
  D: 'Kelas 7-9 SMP',
  E: 'Kelas 10 SMA/SMK',
  F: 'Kelas 11-12 SMA/SMK',
}

export const FASE_OPTIONS = Object.entries(PHASE_GRADES).map(([value, grades]) => ({
  value,
  label: `Fase ${value} — ${grades}`,
}))

/** Under which a builder keeps what is chosen for a goal. */
export const goalKey = (goal: TujuanPembelajaran, place: number) => goal.id || goal.kode_tp || String(place)

export type KurikulumSigners = Record<
  'kepsekNama' | 'kepsekNip' | 'wakaNama' | 'wakaNip' | 'kota' | 'sekolahNama',
  string
>
