import { fill, type ListFilter, type Raw } from '@/core/records'

/** A student, with what other domains read. The whole record has many more fields. */
export type Siswa = {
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

/** Gives a record the fields that it lacks. */
export const cleanSiswa = (raw: Raw<Siswa>) =>
  fill<Siswa>(raw, {
    nama_siswa: '',
    nis: '',
    nisn: '',
    jenis_kelamin: '',
    kelas_id: null,
    status: 'AKTIF',
    no_rfid: '',
    user_id: null,
    foto: null,
    Kelas: null,
  })

export type SiswaFilter = ListFilter & {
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

/** `Siti Aminah (NIS: 2612) - [X RPL 1]` */
export const siswaLabel = ({ nama_siswa, nis, Kelas }: Siswa) =>
  `${nama_siswa}${nis && ` (NIS: ${nis})`}${Kelas?.nama_kelas ? ` - [${Kelas.nama_kelas}]` : ''}`

export type SiswaChoice = { kelasId?: string; jurusanId?: string; jurusanNama?: string; onlyActive?: boolean }

/** Students whose class or major is not known are offered as well. */
export const isOffered =
  ({ kelasId, jurusanId, jurusanNama = '', onlyActive }: SiswaChoice) =>
  ({ status, kelas_id, Kelas }: Siswa) => {
    const kelas = kelas_id || Kelas?.id
    const { id: jurusan, nama_jurusan, singkatan, kode } = Kelas?.Jurusan ?? {}
    const major = (nama_jurusan || singkatan || kode || Kelas?.nama_kelas || '').toUpperCase()
    return (
      (!onlyActive || ['AKTIF', 'ACTIVE'].includes(status.toUpperCase())) &&
      (!kelasId || !kelas || kelas === kelasId) &&
      (!jurusanId || !jurusan || jurusan.toLowerCase() === jurusanId.toLowerCase()) &&
      major.includes(jurusanNama.trim().toUpperCase())
    )
  }
