/*
 * Describes the student record as the screens and the print read it, and holds the pure rules
 * around it: which registration is the last, which years and page buttons to offer, and how names
 * are put under their initials. The grouping on screen and the printed klapper share one grouping
 * step but differ in the sign for a nameless student and in how they sort. Nothing here fetches or
 * keeps state.
 */
import { groupsOf } from '@/core/groups'
import type { SumatifSlot } from '@/grades/rules'

export type Value = string | number | null | undefined
type Values<Field extends string> = { [Name in Field]?: Value }
/**
 * A relation may come as a single row, a list or null, so whoever reads it has to cope with all
 * three.
 */
type OneOrMany<Row> = Row | Row[] | null

export type BukuIndukListRow = {
  id: string
  Kelas?: { nama_kelas?: string } | null
  klapperNo?: number
} & {
  [Field in 'nis' | 'nisn' | 'nama_siswa' | 'foto_url' | 'status' | 'tanggal_masuk']?: string | null
}

type Parent = Values<'nama' | 'hubungan' | 'no_hp' | 'email' | 'pekerjaan'>
type ParentLink = Parent & { OrangTua?: Parent | null }

export type Registration = {
  status?: string
  TahunPelajaran?: { tahun?: string } | null
  Semester?: { nama_semester?: string } | null
  Kelas?: { nama_kelas?: string } | null
  NilaiSiswa?: (Values<SumatifSlot | 'nilai_rapor_final' | 'nilai'> & { Mapel?: Values<'nama_mapel'> })[] | null
  P5NilaiSiswa?: (Values<'dimensi' | 'kualifikasi' | 'projek_judul'> & { Projek?: Values<'judul'> | null })[] | null
  NilaiEskul?: (Values<'nama_eskul' | 'predikat' | 'keterangan'> & { JenisKegiatanMaster?: Values<'nama'> })[]
}

export type BukuIndukRecord = BukuIndukListRow &
  Values<'no_akta_lahir' | 'tempat_lahir' | 'tanggal_lahir' | 'agama' | 'kewarganegaraan' | 'anak_ke'> &
  Values<'gender' | 'jenis_kelamin'> &
  Values<'alamat_jalan' | 'rt' | 'rw' | 'kelurahan' | 'kecamatan' | 'kota' | 'kode_pos' | 'no_hp' | 'email'> &
  Values<
    | 'sekolah_asal'
    | 'no_ijazah_smp'
    | 'tinggi_badan'
    | 'berat_badan'
    | 'golongan_darah'
    | 'tanggal_keluar'
    | 'alasan_keluar'
  > & {
    OrangTuaSiswa?: ParentLink[] | null
    SiswaAkademik?: Registration[] | null
    PrestasiSiswa?: Values<'nama_kegiatan' | 'tingkat' | 'peringkat' | 'tahun'>[] | null
    SiswaPkl?: OneOrMany<
      Values<
        | 'nama_mitra'
        | 'nama_dudi'
        | 'bidang_keahlian'
        | 'tanggal_mulai'
        | 'tanggal_selesai'
        | 'nilai_pkl'
        | 'predikat_pkl'
      >
    >
    SertifikatUkk?: Values<'no_sertifikat' | 'tahun_ukk' | 'nilai_ukk' | 'predikat' | 'status_kelulusan_ukk'>[] | null
    KelulusanSiswa?: OneOrMany<
      Values<'nomor_skl' | 'tanggal_lulus' | 'status_kelulusan' | 'rata_rata_nilai' | 'keterangan_kelulusan'>
    >
    HubinTracerStudy?: OneOrMany<Values<'status_alumni' | 'nama_instansi' | 'jurusan' | 'tahun_masuk' | 'keterangan'>>
  }

export type BukuIndukFilter = Partial<
  Record<'tpId' | 'kelasId' | 'tingkat' | 'gender' | 'search' | 'status' | 'angkatan' | 'jurusanId' | 'huruf', string>
> & { page: number }

/** A record lists them in any order, and some for a year that is yet to begin. */
export const lastRegistration = ({ SiswaAkademik }: Pick<BukuIndukRecord, 'SiswaAkademik'>, runningYear = '') =>
  (SiswaAkademik ?? [])
    .filter(({ TahunPelajaran }) => !runningYear || (TahunPelajaran?.tahun ?? '') <= runningYear)
    .toSorted(
      (a, b) =>
        (a.TahunPelajaran?.tahun ?? '').localeCompare(b.TahunPelajaran?.tahun ?? '') ||
        (a.Semester?.nama_semester ?? '').localeCompare(b.Semester?.nama_semester ?? ''),
    )
    .at(-1)

/** From next year down to six years ago. */
export const cohortYears = (year: number) => Array.from({ length: 8 }, (_, back) => String(year + 1 - back))

/** At most five, around the page that is shown. */
export function pageButtons(page: number, pages: number) {
  // Page 9 of 10 gives min(7, 6) = 6, so the buttons run from 6 to 10. With three pages the inner
  // minimum is negative, and the outer maximum lifts it to 1.
  const first = Math.max(1, Math.min(page - 2, pages - 4))
  // Fewer than five pages give just that many buttons, and zero pages give none.
  return Array.from({ length: Math.min(5, pages) }, (_, place) => first + place)
}

/**
 * An empty name has no first character, so it lands under the unnamed sign just as a missing one
 * does. Upper-casing puts "ani" and "Ana" in the same group.
 */
const byInitial = (rows: BukuIndukListRow[], unnamed: string) =>
  groupsOf(rows, (row) => row.nama_siswa?.[0]?.toUpperCase() ?? unnamed)

/**
 * With a letter given, the rows are put under it as they are and not checked, so they must already
 * be the rows of that letter.
 */
export const klapperGroups = (rows: BukuIndukListRow[], huruf: string): [string, BukuIndukListRow[]][] =>
  huruf ? [[huruf, rows]] : byInitial(rows, '?').sort(([a], [b]) => a.localeCompare(b))

type KlapperLine = { letter: string } | { number: number; row: BukuIndukListRow }

/** Thirty lines a sheet; a letter is never the last of them. */
export function klapperSheets(rows: BukuIndukListRow[]) {
  // Begins with one open sheet, so there is a last sheet to write on from the start.
  const sheets: KlapperLine[][] = [[]]
  // Runs on over letters and sheets; it does not start again with a new letter.
  let number = 0
  // Compares plain character codes, which puts "#" before "A".
  for (const [letter, students] of byInitial(rows, '#').sort(([a], [b]) => (a < b ? -1 : 1))) {
    sheets.at(-1)!.push({ letter })
    // push returns the new length, so a sheet is closed right after the student that brings it to
    // 30 lines or more.
    for (const row of students) if (sheets.at(-1)!.push({ number: (number += 1), row }) >= 30) sheets.push([])
  }
  // A last student who fills a sheet leaves an empty one behind, and no students at all leave the
  // first one empty; neither is to be printed.
  return sheets.filter((lines) => lines.length)
}
