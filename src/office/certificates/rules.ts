/*
 * Defines the kinds of certificate, their usual purposes and the shapes that requests, letters and
 * history share. The list of types is the source: the union of codes, the titles and the keys of
 * the purposes all follow from it. A student's status leads to a first choice of type, with an
 * active student assumed when no status is given.
 */
import type { ListFilter } from '@/core/records'
import { isAttending } from '@/students/rules'

/**
 * `as const` keeps the codes as literals; without it the type derived below would widen to string.
 */
export const SURAT_KETERANGAN_TYPES = [
  {
    type: 'SISWA_AKTIF',
    title: 'Surat Siswa Aktif',
    description: 'Tunjangan Ortu, BPJS, Beasiswa PIP/KIP',
    purpose: 'Persyaratan Tunjangan Gaji Orang Tua',
  },
  {
    type: 'SKKB',
    title: 'Kelakuan Baik (SKKB)',
    description: 'Melamar Kerja, Kedinasan, Beasiswa',
    purpose: 'Melamar Pekerjaan / Seleksi Lanjutan',
  },
  {
    type: 'REKOMENDASI',
    title: 'Surat Rekomendasi',
    description: 'Lomba, Magang, Seleksi Khusus',
    purpose: 'Mengikuti Seleksi Program Khusus',
  },
] as const

export type SuratKeteranganType = (typeof SURAT_KETERANGAN_TYPES)[number]['type']

/** What is written first for somebody of this status: who has graduated, or left, is no active student any more. */
export const usualCertificate = (status?: string | null): SuratKeteranganType =>
  !status || isAttending({ status }) ? 'SISWA_AKTIF' : 'SKKB'

/**
 * The Record demands an entry for each code, so a type added above does not compile until it has
 * purposes here.
 */
export const SURAT_KETERANGAN_PURPOSES: Record<SuratKeteranganType, string[]> = {
  SISWA_AKTIF: [
    'Persyaratan Tunjangan Gaji Orang Tua',
    'Persyaratan BPJS Kesehatan',
    'Permohonan Beasiswa KIP / PIP',
    'Pembuatan Paspor / Visa',
    'Pengajuan Kredit Perbankan Orang Tua',
  ],
  SKKB: [
    'Melamar Pekerjaan / Magang Industri',
    'Pendaftaran Perguruan Tinggi / Kedinasan',
    'Pendaftaran Seleksi TNI / Polri',
    'Persyaratan Beasiswa Pemerintah',
  ],
  REKOMENDASI: [
    'Mengikuti Lomba Kompetensi Siswa (LKS)',
    'Mengikuti Olimpiade / Kejuaraan Olahraga',
    'Program Pertukaran Pelajar / Magang Luar Daerah',
  ],
}

/**
 * An unknown code is shown as it is: 'SKKB' gives 'Kelakuan Baik (SKKB)', whereas 'LAIN' stays
 * 'LAIN'.
 */
export const certificateTitle = (type: string) => SURAT_KETERANGAN_TYPES.find((one) => one.type === type)?.title ?? type

export type SuratKeteranganRequest = { type: SuratKeteranganType; siswa_id: string; keperluan: string }

/**
 * Facts that may be absent or null on a letter, unlike the name, which is required.
 */
type StudentFact = 'nis' | 'nisn' | 'ttl' | 'jenis_kelamin' | 'kelas' | 'nama_ortu' | 'pekerjaan_ortu' | 'alamat'

export type SuratKeteranganPreviewData = {
  judul_surat: string
  nomor_surat: string
  tanggal_surat_formatted: string
  kota_sekolah: string
  penandatangan: Record<'jabatan' | 'nama' | 'nip', string>
  siswa: { nama_siswa: string } & Partial<Record<StudentFact, string | null>>
  /** Paragraphs, with an empty line between them. */
  klausul_pernyataan: string
  /** Of the signed letter. */
  public_token?: string | null
}

/** An issued certificate keeps its letter as it was filled in then. */
export type IssuedCertificate = SuratKeteranganRequest & {
  id: string
  tanggal_surat: string
  surat?: SuratKeteranganPreviewData
}

/**
 * `type` is a plain string because the list also filters by 'ALL', which is no certificate code.
 */
export type CertificateFilter = ListFilter & { type?: string }
