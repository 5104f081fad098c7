import { isSame } from '@/core/edits'
import { fill, type ListFilter, type Raw } from '@/core/records'
import type { SuratTugasPkl } from '@/internship/placements/rules'
import type { SuratKeteranganPreviewData } from '@/office/certificates/rules'
import type { BastPaper, BebasAdministrasiLetter, DknSuratPengantar } from '@/office/graduation/rules'
import type { PrintedForm } from '@/print/pdf/request'
import type { PlenoRecord } from '@/students/plenary/rules'
import type { Siswa } from '@/students/rules'
import type { MutasiKeluarPreview, MutasiMasukPreview } from '@/students/transfers/rules'

export type SuratMasuk = {
  id: string
  /** The sender's own number. */
  nomor_surat: string
  judul: string
  asal_surat: string
  tanggal_surat: string
  ringkasan: string
  status: string
  PenerimaDisposisi: { id: string; full_name: string } | null
  disposisi_instruksi: string
}

export type SuratMasukFilter = ListFilter & { status?: string }
export type Disposisi = { penerima_id: string; instruksi: string }

export const cleanSuratMasuk = (raw: Raw<SuratMasuk>) =>
  fill<SuratMasuk>(raw, {
    nomor_surat: '',
    judul: '',
    asal_surat: '',
    tanggal_surat: '',
    ringkasan: '',
    status: 'BARU',
    PenerimaDisposisi: null,
    disposisi_instruksi: '',
  })

/** All that a letter says. From this it is opened, signed and checked as it left the school. */
export type LetterContent =
  | { jenis: 'cetak_berkas'; isi: PrintedForm }
  | { jenis: 'surat_keterangan'; isi: SuratKeteranganPreviewData }
  | { jenis: 'bebas_administrasi'; isi: BebasAdministrasiLetter }
  | { jenis: 'pengantar_dkn'; isi: DknSuratPengantar }
  | { jenis: 'serah_terima_ijazah'; isi: BastPaper }
  | { jenis: 'mutasi_keluar'; isi: MutasiKeluarPreview }
  | { jenis: 'mutasi_masuk'; isi: MutasiMasukPreview }
  | { jenis: 'surat_tugas_pkl'; isi: SuratTugasPkl }
  | { jenis: 'berita_acara_pleno'; isi: PlenoRecord }

/** What the office files a letter under. */
export const letterCategories = ['Dinas', 'Undangan', 'Panggilan', 'Peringatan']

/** An outgoing letter, as the print centres enter it in the register. */
export type SuratKeluar = {
  nomor_surat: string
  judul: string
  tujuan_surat: string
  /** `2026-12-26` */
  tanggal_surat: string
  isi_ringkas: string
  kategori_surat: string
  siswa_id?: string
  dokumen?: LetterContent | null
}

/** The office's form also sends subject and addressee under its own names, and may take the student away. */
export type SuratKeluarInput = Omit<SuratKeluar, 'siswa_id'> & {
  perihal?: string
  tujuan?: string
  siswa_id?: string | null
  status?: 'DRAFT' | 'MENUNGGU_TTD'
}

const words = ['nomor_surat', 'judul', 'tujuan_surat', 'tanggal_surat', 'isi_ringkas', 'siswa_id'] as const

/** Whether two copies of a letter say the same: nobody decides on one that he has not read. */
export const saysTheSame = (one: SuratKeluarRecord, other: SuratKeluarRecord) =>
  ([...words, 'pemanggilan', 'dokumen'] as const).every((field) => isSame(one[field], other[field]))

/** When and where the parents are expected. */
export type Appointment = Partial<Record<'tanggal' | 'waktu' | 'tempat' | 'alasan', string | null>>

/** Who was principal when a letter was signed. */
export type LetterSigner = Partial<Record<'nama_kepala_sekolah' | 'nip_kepala_sekolah', string>>

export type SuratKeluarRecord = SuratKeluar & {
  id: string
  /** Only a letter that was sent counts as signed. */
  status: string
  /** The student it is about. */
  Siswa: Siswa | null
  pemanggilan?: Appointment
  alasan_penolakan?: string
  /** Opens the signed letter without a login. */
  public_token?: string
  penandatangan?: LetterSigner | null
}

export type SuratKeluarFilter = ListFilter & { siswa_id?: string; kategori_surat?: string; status?: string }
export type Signature = { status: 'DIKIRIM' } | { status: 'DITOLAK'; alasan: string }

/** The office's own form calls subject and addressee otherwise. */
export const cleanSuratKeluar = (raw: Raw<SuratKeluarRecord> & { perihal?: string; tujuan?: string }) =>
  fill<SuratKeluarRecord>(
    { ...raw, judul: raw.judul || raw.perihal, tujuan_surat: raw.tujuan_surat || raw.tujuan },
    {
      nomor_surat: '',
      judul: '',
      tujuan_surat: '',
      tanggal_surat: '',
      isi_ringkas: '',
      kategori_surat: '',
      status: 'DRAFT',
      Siswa: null,
    },
  )

/** A signed letter as somebody gets it who has only its link. */
export type PublicSuratKeluar = Partial<Omit<SuratKeluar, 'siswa_id'>> & {
  nomor_surat: string
  sekolah?: { nama?: string; logo_url?: string | null } | null
  tenantInfo?: { name?: string; logo_url?: string | null } | null
  strukturList?: { kode?: string }[] | null
  siswa?: Partial<Record<'id' | 'nama' | 'nis' | 'kelas' | 'kelas_id', string | null>> | null
  pemanggilan?: Appointment | null
  penandatangan?: LetterSigner | null
}

export type TemplateSurat = { id: string; nama: string; kategori?: string | null; konten: string }

type Tone = 'info' | 'warning' | 'success' | 'neutral' | 'secondary' | 'destructive'
export type StatusLooks = Record<string, { label: string; tone: Tone }>

export const suratMasukStatuses = {
  BARU: { label: 'Baru', tone: 'info' },
  DISPOSISI: { label: 'Disposisi', tone: 'warning' },
  PROSES: { label: 'Proses', tone: 'neutral' },
  SELESAI: { label: 'Selesai', tone: 'success' },
} satisfies StatusLooks

export const suratKeluarStatuses = {
  DRAFT: { label: 'Draft', tone: 'secondary' },
  MENUNGGU_TTD: { label: 'Menunggu TTD', tone: 'warning' },
  DIKIRIM: { label: 'Telah Dikirim', tone: 'success' },
  DITOLAK: { label: 'Ditolak', tone: 'destructive' },
} satisfies StatusLooks

export type SuratMasukStatus = keyof typeof suratMasukStatuses
export type SuratKeluarStatus = keyof typeof suratKeluarStatuses

/** How many letters wait for a signature, and what lists them. */
export const unsignedLetters = ({ menungguTtd, draft }: { menungguTtd?: number | null; draft?: number | null } = {}) =>
  menungguTtd === undefined ? { count: draft } : { count: menungguTtd, status: 'MENUNGGU_TTD' }

export const statusLook = (looks: StatusLooks, status: string) => looks[status] ?? { label: status, tone: 'secondary' }

export const awaitsSignature = ({ status }: { status: string }) => status === 'DRAFT' || status === 'MENUNGGU_TTD'

const originPrefix =
  /^Digenerasikan dari modul (Cetak Berkas \([^)]*\)\. Agenda|BP\/BK - Pemanggilan Orang Tua\. Alasan): /

/** A generated letter's summary begins by naming its module, which is for the register and not for the reader. */
export function splitSummary(isi_ringkas: string) {
  const origin = originPrefix.exec(isi_ringkas)?.[0] ?? ''
  const content = isi_ringkas.slice(origin.length)
  return { origin, content: origin && content === '-' ? '' : content }
}

/** The counsellors' summons, which is entered when it is sent. */
export const isSentSummons = ({ isi_ringkas }: Pick<SuratKeluar, 'isi_ringkas'>) =>
  splitSummary(isi_ringkas).origin.includes('BP/BK')
