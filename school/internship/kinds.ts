import type { Doc, Optional } from '../engine/rows.ts'

export type Visit = { id: string; tanggal: string; [field: string]: unknown }

/** Grades and the claim against them are further fields of a placement. */
export type Placement = Doc & { siswa_id: string; mitra_id: string; tanggal_mulai: string; status: string } & Optional<{
    pembimbing_id: string
    tahun_pelajaran_id: string
    semester_id: string
    /** The class at the time of placing. */
    kelas_id: string
    tanggal_selesai: string
    is_flexible_location: boolean
    lat_override: number
    lon_override: number
    radius_override: number
    catatan_pkl: string
    kunjungan_json: Visit[]
    jurnal_json: { file_url: string; status: string; submitted_at?: string; catatan?: string }
    nilai_json: Record<string, unknown>
  }>

export type InternDay = {
  /** `<placement>-<date>`: there is one a day. */
  id: string
  siswa_pkl_id: string
  siswa_id: string
  tanggal: string
  status: 'HADIR' | 'TERLAMBAT' | 'SAKIT' | 'IZIN'
  is_verified: boolean
} & Optional<{
  jam_masuk: string
  jam_pulang: string
  kegiatan: string
  keterangan: string
  image_url: string
  image_url_out: string
  is_outside_radius: boolean
  distance_meters: number
  address_snapshot: string
}>

declare module '../engine/kinds.ts' {
  interface Kinds {
    'hubin/mitra': Doc
    'hubin/penempatan': Placement
    'hubin/absensi': InternDay
    /** Shared, since pictures are asked for without naming a school. */
    'hubin/foto': { id: string; school: string; user_id: string; name: string; type: string; content: string }
  }
}
