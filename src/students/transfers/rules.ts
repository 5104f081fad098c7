import { levelBefore } from '@/academic/rules'
import { naturalCompare } from '@/core/order'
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
/** What a letter said when it was issued. */
export type IssuedLetter = { nomor_surat: string } & Pick<Letter, 'tanggal_surat' | 'no_rekomendasi_dinas'>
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

/** Schools write a dash where there is no number, so that many share it. */
const isNumber = (text?: string | null) => !['', '-'].includes(text?.trim() ?? '')

/** The letter with which a student has left, as the register has it. Who came back since has another one there. */
export function filedLetter(entries: MutasiRegisterEntry[], siswa: MutasiKeluarPreview['siswa']) {
  // The register keeps the numbers of its day. One of them may have been corrected, or given, since; but it may also be
  // another student's by mistake, whom the name tells apart.
  function isOwn(entry: MutasiRegisterEntry) {
    const written = (['nis', 'nisn'] as const).filter((field) => isNumber(entry[field]))
    const equal = written.filter((field) => entry[field] === siswa[field])
    const isNamesake = entry.nama_siswa === siswa.nama_siswa
    return written.length ? equal.length === written.length || (equal.length > 0 && isNamesake) : isNamesake
  }
  const own = entries.filter(isOwn)
  const returns = own.flatMap((entry) => (isKeluar(entry) ? [] : entry.tanggal))
  // A letter that corrects another may be of the same day or an earlier one, but never has a lower number.
  const place = ({ nomor_surat }: MutasiRegisterEntry) => `${nomor_surat.match(/\d{4}/g)?.at(-1)} ${nomor_surat}`
  return own
    .filter((entry) => isKeluar(entry) && returns.every((day) => day < entry.tanggal))
    .toSorted((a, b) => naturalCompare(place(a), place(b)))
    .at(-1)
}

/**
 * The preview of a letter that is in the register. The server may not know it again, nor the class of who has left, and
 * where it does, it may still repeat only what was sent.
 */
export function asFiled(
  preview: MutasiKeluarPreview,
  entry: MutasiRegisterEntry,
  issued?: IssuedLetter,
): MutasiKeluarPreview {
  const { nomor_surat, sekolah_tujuan, alasan, tanggal, kelas } = entry
  const siswa = preview.siswa.kelas ? preview.siswa : { ...preview.siswa, kelas, tingkat: gradeNamed(kelas ?? '') }
  const known = [preview, issued].find((letter) => letter?.nomor_surat === nomor_surat)
  // Some leave only days after their letter, which was written today at the latest.
  const latest = preview.tanggal_surat && preview.tanggal_surat < tanggal ? preview.tanggal_surat : tanggal
  const tanggal_surat = known?.tanggal_surat ?? latest
  return { ...preview, siswa, nomor_surat, sekolah_tujuan, alasan, tanggal_surat }
}

export const bothNumbers = ({ nis, nisn }: Optional<'nis' | 'nisn'>) => `${nis || '-'} / ${nisn || '-'}`
