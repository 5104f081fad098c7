import { fill, type ListFilter, type Payload, type Raw } from '@/core/records'
import { getTenantToday } from '@/core/time'

import { isAttending } from './status'

export * from './status'

type Personal = 'nik' | 'no_kk' | 'tempat_lahir' | 'tanggal_lahir' | 'agama' | 'no_hp' | 'hobi' | 'cita_cita'
type Address = 'alamat' | 'rt' | 'rw' | 'dusun' | 'kelurahan' | 'kecamatan' | 'kabupaten' | 'provinsi' | 'kode_pos'
type Family =
  | `${'nama' | 'nik' | 'no_hp' | 'pekerjaan' | 'pendidikan' | 'penghasilan'}_${'ayah' | 'ibu' | 'wali'}`
  | 'hubungan_wali'
  | 'no_hp_ortu'
  | 'alamat_ortu'
type Schooling = 'sekolah_asal' | 'no_ijazah_smp' | 'transportasi' | 'ekskul_1' | 'ekskul_2'
type Standing = 'tanggal_masuk' | 'tanggal_keluar' | 'alasan_keluar' | 'catatan'
type Device = 'app_version' | 'ota_version' | 'device_model' | 'device_os'

/** Absent where nothing is recorded, and where the list or the reader is not given it. */
type Details = Record<Personal | Address | Family | Schooling | Standing | Device, string> &
  Record<'tinggi_badan' | 'berat_badan' | 'anak_ke', number> &
  Record<'is_osis' | 'is_mpk' | 'is_app_installed', boolean> & {
    Jurusan: { id: string; nama?: string; kode?: string; singkatan?: string }
    User: { id?: string; email?: string | null; status?: string | null; last_login?: string | null } | null
  }

export type Siswa = Partial<Details> & {
  id: string
  nama_siswa: string
  /** One that begins with 1111 is temporary. */
  nis: string
  /** One that begins with 9999 is temporary. */
  nisn: string
  jenis_kelamin: string
  kelas_id: string | null
  status: string
  no_rfid: string
  user_id: string | null
  foto: string | null
  Kelas: {
    id: string
    nama_kelas: string
    tingkat?: number
    Jurusan?: { id: string; nama?: string; nama_jurusan?: string; kode?: string; singkatan?: string } | null
  } | null
}

/** The day on which somebody leaves who is still here. */
export const leavesOn = ({ status, tanggal_keluar }: Partial<Pick<Siswa, 'status' | 'tanggal_keluar'>>) =>
  (!status || isAttending({ status })) && !!tanggal_keluar && tanggal_keluar.slice(0, 10) > getTenantToday()
    ? tanggal_keluar
    : undefined

export const classIdOf = ({ kelas_id, Kelas }: Partial<Raw<Siswa>>) => kelas_id || Kelas?.id || null

/** Gives a record the fields that it lacks. The class's own record may be named in small letters. */
export function cleanSiswa(raw: Raw<Siswa> & { kelas?: unknown }) {
  const Kelas = raw.Kelas ?? (typeof raw.kelas === 'object' ? (raw.kelas as Siswa['Kelas']) : null)
  return fill<Siswa>(raw, {
    nama_siswa: '',
    nis: '',
    nisn: '',
    jenis_kelamin: '',
    kelas_id: classIdOf({ ...raw, Kelas }),
    status: 'AKTIF',
    no_rfid: '',
    user_id: null,
    foto: null,
    Kelas,
  })
}

/** A student is changed together with the account. */
export type SiswaBody = Payload<Omit<Siswa, 'Kelas' | 'Jurusan' | 'User'>> & { email?: string; password?: string }

/** The class that a student sat in during one semester, and how that ended. */
export type HistoryEntry = {
  id: string
  tahun_pelajaran_id?: string
  semester_id?: string
  kelas_id?: string
  status: string
  updatedAt?: string | null
  tahunPelajaran?: { tahun?: string } | null
  semester?: { nama_semester?: string } | null
  kelas?: { nama_kelas?: string; tingkat?: number | null } | null
}

/** Something that has happened in a student's time at the school. */
export type TimelineEntry = {
  id: string
  tipe: 'STATUS_AKADEMIK' | 'PELANGGARAN' | 'DOKUMEN' | 'PEMANGGILAN' | (string & {})
  judul: string
  tanggal: string
  keterangan?: string | null
  poin?: number | null
  file_url?: string | null
  file_name?: string | null
  /** Where the attached document's id is not the entry's. */
  document_id?: string | null
  user_name?: string | null
}

/** A class in the order of numbering, with the students of it who wait for a school number. */
export type NisGenerationClass = { kelasId: string; namaKelas: string; namaJurusan: string; jumlahSiswa: number }

/** How a parent enters the parents' portal, and whether the school's gateway has told them. */
export type ParentAccess = {
  parentName: string
  /** `-` without one. */
  parentPhone: string
  loginLink: string
  rawMessage: string
  waSent: boolean
  waError?: string | null
}

export type ParentAccessInfo = Partial<ParentAccess> & { siswaName: string }

/** Whose passwords are set, and to what. */
export type AccountRequest = {
  mode: 'NISN' | 'CUSTOM'
  customPassword?: string
  targetScope: 'ALL' | 'TINGKAT' | 'JURUSAN' | 'KELAS' | 'SELECTED'
  status: string
  tingkat?: string
  jurusan_id?: string
  kelas_id?: string
  siswa_ids?: string[]
}

export type SiswaFilter = ListFilter & {
  /** The school, which only the platform's people may name. */
  tenant_id?: string
  kelas_id?: string
  status?: string
  gender?: string
  user_id?: string
  tingkat?: number | string
  /** The major, by its id or its name. */
  jurusan_id?: string
  jurusan?: string
  nama_jurusan?: string
  tahun_pelajaran_id?: string
  semester_id?: string
  is_app_installed?: boolean | ''
  /** Which fields the search looks into: `nama_siswa,nis`. */
  search_fields?: string
  /** Asks for students beyond the user's own classes, where the server allows it. */
  elevated_context?: 'true'
  context?: 'elevated'
}

type NamedStudent = { nama_siswa: string; nis?: string | null; Kelas?: { nama_kelas?: string | null } | null }

/** `Siti Aminah (NIS: 2612) - [X RPL 1]` */
export const siswaLabel = ({ nama_siswa, nis, Kelas }: NamedStudent) =>
  `${nama_siswa}${nis ? ` (NIS: ${nis})` : ''}${Kelas?.nama_kelas ? ` - [${Kelas.nama_kelas}]` : ''}`

/** How a list of names calls its students: only namesakes need their number and class. */
export function nameAmong(students: readonly NamedStudent[]) {
  const seen = new Set<string>()
  const shared = new Set<string>()
  for (const { nama_siswa: name } of students) (seen.has(name) ? shared : seen).add(name)
  return (student: NamedStudent) => (shared.has(student.nama_siswa) ? siswaLabel(student) : student.nama_siswa)
}

export type SiswaChoice = { kelasId?: string; jurusanId?: string; jurusanNama?: string; onlyActive?: boolean }

/** Students whose class or major is not known are offered as well. */
export const isOffered =
  ({ kelasId, jurusanId, jurusanNama = '', onlyActive }: SiswaChoice) =>
  (siswa: Siswa) => {
    const { kelas_id, Kelas } = siswa
    const kelas = kelas_id || Kelas?.id
    const { id: jurusan, nama_jurusan, singkatan, kode } = Kelas?.Jurusan ?? {}
    const major = (nama_jurusan || singkatan || kode || Kelas?.nama_kelas || '').toUpperCase()
    return (
      (!onlyActive || isAttending(siswa)) &&
      (!kelasId || !kelas || kelas === kelasId) &&
      (!jurusanId || !jurusan || jurusan.toLowerCase() === jurusanId.toLowerCase()) &&
      major.includes(jurusanNama.trim().toUpperCase())
    )
  }
