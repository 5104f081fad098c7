import { levelBefore } from '@/academic/rules'
import { gradeNamed } from '@/students/promotion/rules'

type Optional<Field extends string> = { [Name in Field]?: string | null }

export const ALASAN_MUTASI_PRESETS = [
  'Mengikuti Domisili Orang Tua / Wali',
  'Jarak Tempuh Tempat Tinggal Terlalu Jauh',
  'Pindah Minat / Program Keahlian Tertentu',
  'Kebutuhan Perawatan Medis / Kesehatan',
  'Kepentingan Keluarga Mendesak',
]

export type Penandatangan = Partial<
  Record<'nama_sekolah' | 'kota' | 'nama_kepala_sekolah' | 'nip_kepala_sekolah', string>
>
/** A signed letter has a `public_token`, which opens it without a login. */
export type Letter = Optional<'nomor_surat' | 'tanggal_surat' | 'no_rekomendasi_dinas' | 'public_token'> & {
  penandatangan: Penandatangan
}
type Extras = { no_rekomendasi_dinas?: string; keterangan_tambahan?: string }

export type KeluarRequest = Record<'siswa_id' | 'sekolah_tujuan' | 'alasan' | 'tanggal_keluar', string> & Extras
export type MasukRequest = Record<'nama_siswa' | 'sekolah_asal' | 'kelas_tujuan' | 'tanggal_masuk', string> &
  Extras & { siswa_id?: string; nisn?: string; tingkat?: number }

export type MutasiKeluarPreview = Letter &
  Optional<'sekolah_tujuan' | 'alasan'> & {
    siswa: Optional<
      | 'nama_siswa'
      | 'nis'
      | 'nisn'
      | 'tempat_lahir'
      | 'tanggal_lahir'
      | 'gender'
      | 'kelas'
      | `${'nama' | 'pekerjaan' | 'alamat'}_orang_tua`
    > & { tingkat?: number | null }
  }
export type MutasiMasukPreview = Letter &
  Optional<'sekolah_asal' | 'target_kelas'> & { tingkat?: number | null; siswa: Optional<'nama_siswa' | 'nisn'> }

export type MutasiRegisterEntry = Record<'id' | 'tipe' | 'tanggal' | 'nama_siswa' | 'nomor_surat', string> &
  Optional<'nis' | 'nisn' | 'gender' | 'kelas' | 'sekolah_asal' | 'sekolah_tujuan' | 'alasan'>
export type MutasiRegister = {
  entries: MutasiRegisterEntry[]
  rekap: Record<'total_masuk' | 'total_keluar' | 'total_mutasi', number>
  penandatangan: Penandatangan
}
export type RegisterFilter = { tahunPelajaranId?: string; semesterId?: string; tipe: string }

/** Asks for the preview of a letter that names no school yet. */
export const NO_SCHOOL = 'SMK / SMA Negeri Tujuan'

/** What stands in that preview. */
export const unnamedSchool = (jenjang: string) =>
  levelBefore(jenjang) === 'SMP' ? NO_SCHOOL : `${jenjang} Negeri Tujuan`

export const isKeluar = ({ tipe }: MutasiRegisterEntry) => tipe === 'MUTASI_KELUAR'
/** `PINDAH`, a transfer without a letter, does not count. */
export const isTransferred = (status: string) => status.toUpperCase() === 'MUTASI'

/** The letter with which a student has left, as the register has it. Nothing where he has come back since. */
export function filedLetter(entries: MutasiRegisterEntry[], { nama_siswa, nis, nisn }: MutasiKeluarPreview['siswa']) {
  // A number may have been corrected since, or be another student's by mistake.
  const isSame = (one?: string | null, other?: string | null) => !!one && one !== '-' && one === other
  const own = entries.filter(
    (entry) => entry.nama_siswa === nama_siswa && (isSame(entry.nis, nis) || isSame(entry.nisn, nisn)),
  )
  const last = own.toSorted((a, b) => a.tanggal.localeCompare(b.tanggal)).at(-1)
  return last && isKeluar(last) ? last : undefined
}

/** The preview of a letter that is in the register, which has taken the student out of the class. */
export function asFiled(preview: MutasiKeluarPreview, entry: MutasiRegisterEntry): MutasiKeluarPreview {
  const { nomor_surat, sekolah_tujuan, alasan, tanggal, kelas } = entry
  const siswa = preview.siswa.kelas ? preview.siswa : { ...preview.siswa, kelas, tingkat: gradeNamed(kelas ?? '') }
  // Some leave only days after their letter, which was written today at the latest.
  const latest = [preview.tanggal_surat ?? tanggal, tanggal].sort()[0]
  const tanggal_surat = preview.nomor_surat === nomor_surat ? preview.tanggal_surat : latest
  return { ...preview, siswa, nomor_surat, sekolah_tujuan, alasan, tanggal_surat }
}

export const bothNumbers = ({ nis, nisn }: Optional<'nis' | 'nisn'>) => `${nis || '-'} / ${nisn || '-'}`
