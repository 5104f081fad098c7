/** One part of a shared subject, taught by one of several teachers. */
export type UnitPengajaran = {
  id: string
  nama_unit: string
  guru_id: string
  jp_alokasi: number
  /** `sumatif_1` to `sumatif_4`, or whichever is free. */
  target_sumatif_slot: string | null
  urutan: number
  /** Inactive units are kept for their history. */
  is_active: boolean
  Guru: { nama_guru: string; foto?: string | null } | null
  _count: { SesiAbsensi: number; JadwalKBM: number; CbtSoal: number }
}

/** A teacher's subject: in the whole school, in one major or in one class. */
export type GuruMapel = {
  id: string
  guru_id: string
  mapel_id: string
  jurusan_id: string | null
  kelas_id: string | null
  tahun_pelajaran_id: string
  semester_id: string
  teaching_mode: 'SINGLE' | 'COLLABORATION'
  total_jam: number | null
  Guru: { id: string; nama_guru: string; nip?: string | null; max_jp?: number | null } | null
  Mapel: { id?: string; nama_mapel: string; kode_mapel?: string | null; jp_per_minggu?: number | null } | null
  Kelas: { nama_kelas: string } | null
  Jurusan: { nama: string } | null
  UnitPengajaran: UnitPengajaran[]
}

export type GuruMapelFilter = {
  guru_id?: string
  mapel_id?: string
  kelas_id?: string
  jurusan_id?: string
  tahun_pelajaran_id?: string
  semester_id?: string
}
