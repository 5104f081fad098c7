/** One holder of a post. */
export type StrukturMember = {
  id: string
  name: string
  /** May hold the person's NIP, written "NIP 1985…". */
  details?: string | null
  is_leader?: boolean
  /** Which of the unit's slots the person fills. */
  assignment_flag?: string | null
  custom_title?: string | null
  updated_at: string
}

/** A post of the school, for the whole school or for one major, class or activity. */
export type StrukturOrganisasi = {
  id: string
  nama: string
  /** The major it is about. */
  unit_id?: string | null
  unit_kode?: string | null
  kelas_id?: string | null
  kelas_name?: string | null
  tingkat?: number | string | null
  jenis_kegiatan_id?: string | null
  eskul_name?: string | null
  members: StrukturMember[]
}

/** The posts under their position codes. */
export type StrukturTree = Record<string, StrukturOrganisasi[]>

/** Who holds a post, in the flat list. */
export type OrganizationalAssign = {
  id: string
  is_active?: boolean
  is_leader?: boolean
  assignment_flag?: string | null
  guru_id?: string | null
  user_id?: string | null
  unit_id?: string | null
  unit_name?: string | null
  Unit?: { nama?: string; kode?: string; singkatan?: string } | null
  kelas_name?: string | null
  Kelas?: { nama_kelas: string } | null
  User?: { nama?: string; Guru?: { id: string; nama_guru: string; nip?: string | null } | null } | null
  name?: string | null
  details?: string | null
}

export type StrukturUnit = {
  id: string
  /** The position code: `KEPALA_SEKOLAH`. */
  kode: string
  nama: string
  tenant_id?: string | null
  kelas_name?: string | null
  organizationalAssigns: OrganizationalAssign[]
}

/** Who holds the post now. */
export const holderOf = ({ organizationalAssigns: all }: Pick<StrukturUnit, 'organizationalAssigns'>) =>
  all.find((one) => one.is_active !== false) ?? all[0]

export type GuruAssignment = {
  guru_id: string
  /** `2026-12-26` */
  start_date: string
  unit_id?: string | null
  kelas_id?: string | null
  jenis_kegiatan_id?: string | null
  is_leader?: boolean
  assignment_flag?: string | null
  custom_title?: string | null
  tahun_pelajaran_id?: string
}

export type SiswaAssignment = Pick<GuruAssignment, 'start_date' | 'kelas_id' | 'tahun_pelajaran_id'> & {
  siswa_id: string
}

export type Jobdesk = { id: string; description: string | null; tasks: string[] }

/** A main role or an additional position, with what its holders are to do. */
export type JobdeskEntry = { id: string; name?: string; nama?: string; code?: string; jobdesk: Jobdesk | null }

/** What the signed-in user is to do, by role and by each position. */
export type MyJobdesk = { role: JobdeskEntry | null; positions: JobdeskEntry[] }
