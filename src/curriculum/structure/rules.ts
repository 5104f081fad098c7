import type { GroupKey } from './subjects'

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
  /** Some answers name the subject on the row itself. */
  nama_mapel?: string | null
  kode_mapel?: string | null
  Mapel?: {
    nama_mapel: string
    kode_mapel?: string | null
    kelompok_mapel?: string | null
    nama?: string
    kode?: string
  } | null
  Jurusan?: { nama?: string; singkatan?: string | null; nama_jurusan?: string } | null
}

export type StrukturFilter = { tahun_pelajaran_id?: string; tingkat?: number; jurusan_id?: string; limit?: number }

/** What one major is taught: the rows for all majors, unless it has its own. Without a major, the former alone. */
export function rowsOfMajor(rows: StrukturKurikulum[], jurusanId?: string) {
  const own = rows.filter((row) => jurusanId && row.jurusan_id === jurusanId)
  const shared = rows.filter((row) => !row.jurusan_id && !own.some(({ mapel_id }) => mapel_id === row.mapel_id))
  return [...shared, ...own]
}

/** `Matematika (MTK) - [4 JP]` */
function strukturLabel({ Mapel, jp_per_minggu }: StrukturKurikulum) {
  const code = Mapel?.kode_mapel || Mapel?.kode
  return `${Mapel?.nama_mapel || Mapel?.nama || 'Mata Pelajaran'}${code ? ` (${code})` : ''} - [${jp_per_minggu ?? 0} JP]`
}

/** The rows that fit a picker's filter, with what is summed up of them. */
export function strukturOptionsOf(
  rows: StrukturKurikulum[],
  { tahun_pelajaran_id, tingkat, jurusan_id }: StrukturFilter,
) {
  const rawList = rows.filter(
    (row) =>
      (!tahun_pelajaran_id || row.tahun_pelajaran_id === tahun_pelajaran_id) &&
      (!tingkat || row.tingkat === tingkat) &&
      (!jurusan_id || row.jurusan_id === jurusan_id),
  )
  return {
    options: rawList.map((raw) => ({ value: raw.id, label: strukturLabel(raw), raw })),
    rawList,
    totalJp: rawList.reduce((sum, row) => sum + (Number(row.jp_per_minggu) || 0), 0),
    mapelMap: new Map(rawList.map((row) => [row.mapel_id, row])),
  }
}

/** One row of the national standard of weekly hours. */
export type StandardReference = {
  id: string
  jenjang: string
  category: GroupKey
  nama_mapel: string
  kode_mapel: string
  tingkat: number
  jp_per_minggu: number
}
