import type { ListFilter } from '@/core/records'

/** A teacher, or another member of the staff. */
export type Guru = {
  id: string
  nama_guru: string
  /** One that begins with 999 is temporary. */
  nip: string
  nuptk: string
  nik: string
  no_kk: string
  npwp: string
  nama_ibu_kandung: string
  email: string
  no_hp: string
  alamat: string
  dusun: string
  rt: string
  rw: string
  kelurahan: string
  kecamatan: string
  kabupaten: string
  provinsi: string
  kode_pos: string
  tempat_lahir: string
  /** `1985-03-12` */
  tanggal_lahir: string
  /** `L` or `P`; a list that was imported may leave it out. */
  jenis_kelamin: 'L' | 'P' | ''
  agama: string
  status_kepegawaian: string
  pendidikan_terakhir: string
  pangkat_golongan: string
  tmt_guru: string
  no_rfid: string
  /** The most lesson hours a week; nothing stands for the usual 24. */
  max_jp: number | null
  /** `PENDIDIK` or `TENAGA_KEPENDIDIKAN` */
  jenis_ptk: string
  foto: string
  /** The login account. */
  User: {
    id?: string
    full_name?: string | null
    email?: string | null
    no_hp?: string | null
    foto?: string | null
    status?: string | null
    is_active?: boolean
    last_login?: string | null
  } | null
  active_positions: string[]
  is_app_installed: boolean
  app_version: string
  ota_version: string
  device_model: string
  device_os: string
}

export type GuruFilter = ListFilter & {
  /** The school, which only the platform's people may name. */
  tenant_id?: string
  status_kepegawaian?: string
  jenis_kelamin?: string
  jenis_ptk?: string
  tahun_pelajaran_id?: string
  position_code?: string
  is_app_installed?: boolean | string
  /** Which fields the search looks into: `nip,nama_guru`. */
  search_fields?: string
}

export const DEFAULT_MAX_JP = 24

export type TeachingLoad = { total_jp?: number }

const loadText = (hours: number) => {
  if (hours === 0) return '🟢 0 JP (Kosong)'
  return hours >= 5 ? `🔴 ${hours} JP (Padat)` : `🟡 ${hours} JP`
}

/** `Eka Yulianti (NIP: 1985…) - [🟡 4 JP]` */
export const guruLabel =
  (loads: Record<string, TeachingLoad | undefined> = {}) =>
  ({ id, nama_guru, nip }: Guru) => {
    const load = loads[id]
    return `${nama_guru}${nip && ` (NIP: ${nip})`}${load ? ` - [${loadText(load.total_jp ?? 0)}]` : ''}`
  }

/** Whoever has no account can still be at work. */
export const isAtWork = ({ User }: Pick<Guru, 'User'>) =>
  !User ||
  (User.is_active !== false && !['INACTIVE', 'NONAKTIF', 'SUSPENDED'].includes(User.status?.toUpperCase() ?? ''))
