export * from './attendance'

/** A kind of activity whose attendance is recorded. */
export type JenisKegiatan = { id: string; nama: string; tipe: string; urutan?: number | null; aktif: boolean }

export const isLessonType = ({ tipe, nama }: JenisKegiatan) => tipe === 'KBM' || nama === 'KBM'

/** A student in one club. `id` is the membership's own. */
export type AnggotaEskul = Record<'id' | 'siswa_id' | 'nama_siswa' | 'jenis_kegiatan_id' | 'eskul_nama', string> &
  Partial<Record<'siswa_akademik_id' | 'nis' | 'kelas_id' | 'nama_kelas', string | null>>

/** A teacher who coaches one club. `id` is the assignment's own. */
export type PembinaEskul = Record<'id' | 'guru_id' | 'nama_guru', string> &
  Partial<Record<'nip' | 'jenis_kegiatan_id' | 'eskul_nama', string | null>>

/** A student who can join a club. `id` is that of the enrolment. */
export type EskulSiswaChoice = Record<'id' | 'nama_siswa', string> &
  Partial<Record<'siswa_id' | 'nis' | 'nama_kelas', string | null>>

export type Programme = 'dhuha' | 'cadet'

/** The meeting that a screen of a programme is about, as far as it is known. */
export type MeetingIds = { jadwalKegiatanId?: string | null; sesiId?: string | null }
export type PeriodIds = { tahunPelajaranId?: string; semesterId?: string }
