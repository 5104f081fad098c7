import { formatTanggal, formatTanggalIndonesia } from '@/core/dates'

/** Who must confirm that a graduate owes them nothing. The description stands on screen, the detail on paper. */
export const CLEARANCE_POSTS = [
  {
    code: 'perpustakaan',
    title: 'Perpustakaan Sekolah',
    description: 'Bebas pinjaman buku paket pelajaran semester 1-6 & denda',
    detail: 'Pengembalian buku paket KBM & bebas denda',
  },
  {
    code: 'keuangan',
    title: 'Bagian Keuangan / TU',
    description: 'Lunas seluruh iuran komite / SPP / kewajiban seragam',
    detail: 'Lunas iuran komite / administrasi sekolah',
  },
  {
    code: 'bengkel_jurusan',
    title: 'Bengkel Kejuruan / Lab',
    description: 'Pengembalian peralatan praktek & penyerahan laporan PKL',
    detail: 'Alat praktek tuntas & laporan PKL',
  },
  {
    code: 'bk',
    title: 'Bimbingan Konseling (BK)',
    description: 'Bebas catatan sanksi kedisiplinan / tuntas konseling karir',
    detail: 'Bebas sanksi kedisiplinan (0 poin pelanggaran)',
  },
  {
    code: 'wali_kelas',
    title: 'Wali Kelas',
    description: 'Penyerahan pasfoto ijazah 3x4 dop hitam putih & rapor tuntas',
    detail: 'Penyerahan pasfoto ijazah 3x4 dop & rapor tuntas',
  },
] as const

/** What a post asks for at a school that sends nobody to an internship. */
export const withoutInternship = (words: string) => words.replace(/ & (penyerahan )?laporan PKL/, '')

type Text = string | null

export type ClearancePost = (typeof CLEARANCE_POSTS)[number]['code']
export type ClearanceStatus = 'BEBAS' | 'BELUM_BEBAS'
export type ClearancePostState = { status?: ClearanceStatus; petugas?: Text; catatan?: Text }
export type ClearancePosts = Partial<Record<ClearancePost, ClearancePostState>>

export const isCleared = (state: ClearancePostState | undefined) => state?.status === 'BEBAS'

type Graduate = { nama_siswa: string; nis?: Text; nisn?: Text; kelas: string; tahun_pelajaran?: string }
export type SchoolSigner = Record<'nama_sekolah' | 'kota' | 'nama_kepala_sekolah' | 'nip_kepala_sekolah', string>

export type ClearanceStatusRecord = { siswa?: Graduate; pos_clearance?: ClearancePosts; is_all_cleared: boolean }

export type ClearanceUpdate = {
  siswa_id: string
  pos: string
  status: ClearanceStatus
  catatan: string
  petugas_nama: string
}

/** Its link, once a letter has been signed. */
type Signed = { public_token?: Text }

export type BebasAdministrasiLetter = Signed & {
  siswa: Graduate & { tahun_pelajaran: string }
  penandatangan: SchoolSigner
  nomor_surat: string
  tanggal_surat: string
  keperluan: string
  pos_clearance?: ClearancePosts
}

export const RECIPIENT_STANDINGS = [
  { value: 'SISWA', label: 'Siswa yang bersangkutan', relations: ['Siswa'] },
  { value: 'ORANG_TUA', label: 'Orang tua / wali', relations: ['Ayah', 'Ibu', 'Wali'] },
  { value: 'KUASA', label: 'Penerima kuasa', relations: ['Saudara Kandung', 'Kerabat', 'Lainnya'] },
]

export type Recipient = { status: string; nama: string; nik?: string; hubungan: string; no_hp?: string }
export type Handover = { nomor_seri_ijazah: string; tanggal_serah_terima: string; penerima: Recipient }
/** `dokumen_diserahkan` goes back as it came, in whatever form. */
export type BastIssueRequest = Handover & { siswa_id: string; nomor_bast: string; dokumen_diserahkan: unknown }

/** The record of a handover, as it is printed. */
export type BastPaper = Signed & {
  nomor_bast: string
  dokumen_diserahkan: unknown
  siswa: Graduate
  penandatangan: SchoolSigner
  /** What was filed, once the diploma has been handed over. */
  serah_terima?: (Handover & { petugas_nama?: string }) | null
}

/** It may hold only what the handover is filed with. */
export type BastHandoverPreview = Partial<BastPaper> & Pick<BastPaper, 'nomor_bast' | 'dokumen_diserahkan'>

/** The names of what is handed over, as far as they can be told. */
export function documentNames(given: unknown): string[] {
  if (typeof given === 'string') return [given]
  if (Array.isArray(given)) return given.flatMap(documentNames)
  const named = Object.entries(given ?? {}).find(([field, value]) => typeof value === 'string' && !field.endsWith('id'))
  return named ? [named[1] as string] : []
}

/** The request that files a handover, or why there is none. */
export function handoverRequest(siswa_id: string, typed: Handover, preview?: BastHandoverPreview) {
  const { status, hubungan, nama, nik, no_hp } = typed.penerima
  if (!typed.nomor_seri_ijazah.trim()) return 'Nomor seri blangko ijazah wajib diisi'
  if (!nama.trim()) return 'Nama penerima ijazah wajib diisi'
  if (!preview?.nomor_bast) return 'Nomor BAST belum diinisialisasi'
  return {
    siswa_id,
    nomor_bast: preview.nomor_bast,
    nomor_seri_ijazah: typed.nomor_seri_ijazah.trim(),
    tanggal_serah_terima: typed.tanggal_serah_terima,
    penerima: { status, nama: nama.trim(), nik: nik?.trim() || undefined, hubungan, no_hp: no_hp?.trim() || undefined },
    dokumen_diserahkan: preview.dokumen_diserahkan,
  } satisfies BastIssueRequest
}

export type BukuEkspedisiEntry = Graduate & {
  siswa_id: string
  nomor_seri_ijazah?: Text
  status_ambil: string
  tanggal_ambil?: Text
  penerima_nama?: Text
  penerima_hubungan?: Text
}

export type BukuEkspedisiRecord = {
  entries: BukuEkspedisiEntry[]
  rekap: Record<'total_lulusan' | 'total_sudah_diambil' | 'total_di_brankas', number>
  penandatangan: SchoolSigner
}

export const isCollected = ({ status_ambil }: BukuEkspedisiEntry) => status_ambil === 'DIAMBIL'

/** What the register tells of a diploma's handover. */
export const handoverOf = (line: BukuEkspedisiEntry): Handover | undefined =>
  isCollected(line)
    ? {
        nomor_seri_ijazah: line.nomor_seri_ijazah ?? '',
        tanggal_serah_terima: line.tanggal_ambil ?? '',
        penerima: { status: '', nama: line.penerima_nama ?? '', hubungan: line.penerima_hubungan ?? '' },
      }
    : undefined

/** Students of the final grade stand in the register for their clearances, before they have a diploma. */
export const hasDiploma = ({ status_ambil }: BukuEkspedisiEntry) => status_ambil !== 'BELUM_LULUS'
export const studentNumbers = ({ nis, nisn }: Graduate) => `${nis || '-'} / ${nisn || '-'}`

// On these papers a missing date is a dash, and what is no date stands as it came.
export const longDate = (date?: Text) => formatTanggalIndonesia(date) || '-'
export const shortDate = (date?: Text) => (date && formatTanggal(date) === '-' ? date : formatTanggal(date))

export type DknFilter = Partial<Record<'tahun_pelajaran_id' | 'jurusan_id' | 'kelas_id', string>>

export type DknStudent = Omit<Graduate, 'kelas'> & {
  id: string
  /** The mean of all semesters, by the subject's id. */
  nilai: Record<string, number | null>
  rata_rata: number | null
  is_lulus: boolean
}

export type DknClass = {
  id: string
  kelas: string
  program_keahlian: string
  mapel: { id: string; kode: string; nama: string }[]
  siswa: DknStudent[]
}

type Officials = {
  kota: string
  /** A teacher's record. */
  kepala_sekolah: object | null
  waka_kurikulum?: { nama?: Text; nip?: Text } | null
}
type Totals = { total_siswa: number; total_lulus: number }

/** Class by class, for each programme has subjects of its own. */
export type DknMatriks = { tahun_pelajaran: string; rombel: DknClass[]; rekapitulasi: Totals; pejabat: Officials }

export const gradeText = (grade: number | null | undefined) =>
  grade?.toLocaleString('id-ID', { minimumFractionDigits: 2, maximumFractionDigits: 2 }) ?? '-'

type Optional =
  | 'nomor_surat_manual'
  | 'catatan_pengantar'
  | `${'waka_kurikulum' | 'pengawas_pembina'}_${'nama' | 'nip'}`

export type DknSuratPengantarRequest = DknFilter &
  Record<'tujuan_dinas' | 'alamat_dinas' | 'tanggal_surat' | 'lampiran', string> &
  Partial<Record<Optional, string>>

export type DknSuratPengantar = Record<
  'nomor_surat' | 'lampiran' | 'perihal' | 'tanggal_surat' | 'tujuan_dinas' | 'alamat_dinas',
  string
> &
  Signed & {
    catatan_pengantar?: Text
    tahun_pelajaran: string
    program_keahlian: string
    rekapitulasi: Totals
    pejabat: Officials
  }

export type DknArchived = DknSuratPengantar & { id: string }
