/** How many hours a teacher gives a week. */
export type BebanGuru = {
  /** The teacher's. */
  id: string
  nama_guru: string
  current_jp?: number
  /** What the teacher's positions count for. */
  ekuivalen_position_jp?: number
  total_calculated_jp?: number
  max_jp?: number | null
  positions?: { name: string; ekuivalen_jp: number }[]
}

/** One subject in a school year's curriculum, for a grade and perhaps one major. */
export type StrukturKurikulum = {
  id: string
  tahun_pelajaran_id: string
  tingkat: number
  jurusan_id?: string | null
  mapel_id: string
  jp_per_minggu?: number | null
  /** Its group on the report card, and its place there. */
  kelompok?: string | null
  urutan?: number | null
  /** `false` leaves it off the report card. */
  is_active?: boolean | null
  Mapel?: { nama_mapel: string; kode_mapel?: string | null } | null
  Jurusan?: { nama?: string; nama_jurusan?: string } | null
}

export type StrukturFilter = { tahun_pelajaran_id?: string; tingkat?: number; jurusan_id?: string; limit?: number }
