import { formatTanggalIndonesia } from '@/core/dates'
import {
  type UkkResult,
  type UkkSettings,
  finalScoreOf,
  getDefaultUkkUnits,
  getUkkPredikat,
  isPassed,
  predicateNamed,
  studentsOf,
  type UkkSession,
} from '@/internship/competency-exam/rules'

/** A template with an `edition` brings that edition's wording along. */
export const UKK_CERTIFICATE_TEMPLATES = [
  { id: 'kemdikbud_2026', label: 'Pedoman Kemendikdasmen 2026 (Resmi)', edition: '2026' },
  { id: 'kemdikbud_2024', label: 'Pedoman Kemendikbudristek TA 2023/2024 (Arsip)', edition: '2023_2024' },
  { id: 'modern', label: 'Modern DU/DI Industri', edition: undefined },
  { id: 'classic', label: 'Piagam Ornamen Emas (Klasik)', edition: undefined },
  { id: 'suket_lampiran_2', label: 'Surat Keterangan Mengikuti UKK (Lampiran 2 Juknis)', edition: undefined },
] as const

export type UkkTemplate = (typeof UKK_CERTIFICATE_TEMPLATES)[number]['id']

export type CertifiedStudent = { id: string; nama_siswa: string } & Partial<
  Record<
    'nis' | 'nisn' | 'kelas' | 'nomor_sertifikat' | 'predikat' | 'asesor_internal' | 'asesor_eksternal' | 'mitra_nama',
    string | null
  > &
    Record<'nilai_praktik' | 'nilai_teori' | 'nilai_akhir', number | null>
>

/** What all documents of one run share. */
export type CertificateSources = {
  sekolah: Record<'nama' | 'alamat' | 'kota' | 'telepon' | 'email' | 'kepala_sekolah' | 'nip_kepala', string>
  settings?: UkkSettings
  /** Of everybody who took this exam, as far as the user sees them. */
  results?: UkkResult[]
  sessions?: UkkSession[]
  editionId: string
  jurusanNama?: string
  kelasNama?: string
  today: string
}

export const formatUkkDate = (value?: string | null) => formatTanggalIndonesia(value) || '-'

/** A roster writes a dash for a number that is missing. */
const firstKnown = (...texts: (string | null | undefined)[]) => texts.find((text) => text && text !== '-') ?? undefined

/** To be written in by hand. */
const OPEN = '.'.repeat(30)

type Examiner = 'asesor_internal' | 'asesor_eksternal'

/** The exam keeps one signature for each kind of examiner. Where it had several, nobody knows whose that is. */
function signatureOf(examiner: Examiner, name: string, { settings, results = [] }: CertificateSources) {
  const plain = (text?: string | null) => text?.trim().toLowerCase() ?? ''
  const hadOthers = results.some((one) => plain(one[examiner]) && plain(one[examiner]) !== plain(name))
  return hadOthers ? null : settings?.[`ttd_${examiner}`]
}

/** States only what is recorded of this student. Who has no result gets no document. */
export function certificateDataOf(
  student: CertifiedStudent,
  result: UkkResult | undefined,
  sources: CertificateSources,
) {
  const { sekolah, settings = {}, jurusanNama, today } = sources
  const scores = {
    nilai_praktik: student.nilai_praktik ?? result?.nilai_praktik ?? null,
    nilai_teori: student.nilai_teori ?? result?.nilai_teori ?? null,
  }
  const nilai_akhir = finalScoreOf({ ...scores, nilai_akhir: student.nilai_akhir ?? result?.nilai_akhir })
  const earned =
    nilai_akhir === null ? undefined : getUkkPredikat(nilai_akhir, settings.edisi_pedoman || sources.editionId)
  const predikat = firstKnown(student.predikat, result?.predikat, earned?.predikatId)
  if (!predikat) return undefined
  // The result has been read just now, and the list of students may be older than a correction.
  const known = result?.Siswa
  const nis = firstKnown(known?.nis, student.nis)
  const nomor_sertifikat = student.nomor_sertifikat || result?.nomor_sertifikat || OPEN
  const major = jurusanNama || '-'
  const session = sources.sessions?.findLast((one) => studentsOf(one).includes(student.id))
  const examinerOf = (field: Examiner) => student[field] || result?.[field] || session?.[field] || ''
  const [asesor_internal, asesor_eksternal] = [examinerOf('asesor_internal'), examinerOf('asesor_eksternal')]
  return {
    nomor_sertifikat,
    nomor_surat: `${nomor_sertifikat}/SK-UKK/${today.slice(0, 4)}`,
    /** With the place. */
    tanggal_terbit: `${sekolah.kota}, ${formatUkkDate(result?.tanggal_terbit || today)}`,
    sekolah,
    siswa: {
      nama_siswa: known?.nama_siswa || student.nama_siswa,
      nis: nis ?? '-',
      /** Else the NIS. */
      nisn: firstKnown(known?.nisn, student.nisn, nis) ?? '-',
      nama_kelas: student.kelas || result?.Siswa?.Kelas?.nama_kelas || sources.kelasNama || 'Kelas XII',
      program_keahlian: major,
      konsentrasi_keahlian: major,
    },
    ukk: {
      ...scores,
      nilai_akhir,
      predikat,
      predikat_en: predicateNamed(predikat)?.labelEn ?? earned?.predikatEn ?? '-',
      skema_sertifikasi: settings.skema_sertifikasi || 'Sertifikasi Kompetensi Keahlian (UKK Mandiri)',
      judul_penugasan: settings.judul_penugasan_id || major,
      judul_penugasan_en: settings.judul_penugasan_en || '',
      asesor_internal: asesor_internal || OPEN,
      asesor_eksternal: asesor_eksternal || OPEN,
      mitra_nama:
        student.mitra_nama ||
        result?.MitraIndustri?.nama ||
        result?.MitraIndustri?.nama_mitra ||
        session?.mitra_nama ||
        'Mitra Industri / DU-DI',
      ttd_asesor_internal: signatureOf('asesor_internal', asesor_internal, sources),
      ttd_asesor_eksternal: signatureOf('asesor_eksternal', asesor_eksternal, sources),
      ttd_kepala_sekolah: settings.ttd_kepala_sekolah,
      unit_kompetensi: settings.unit_kompetensi?.length ? settings.unit_kompetensi : getDefaultUkkUnits(jurusanNama),
    },
  }
}

export type UkkCertificateData = NonNullable<ReturnType<typeof certificateDataOf>>

/** The units that everybody who passes has shown, whatever the score. */
const CORE_UNITS = 8

/** What the statement letter says of a unit. Its mark of 75 is the same in all editions. */
export function unitVerdictOf({ ukk: { nilai_akhir, predikat } }: UkkCertificateData, place: number) {
  if (nilai_akhir === null) return '-'
  return nilai_akhir >= 75 || (place < CORE_UNITS && isPassed(predikat)) ? 'Kompeten' : 'Belum Kompeten'
}

export const certificateFileName = (isLetter: boolean, name: string) =>
  `${isLetter ? 'SURAT_KETERANGAN' : 'SERTIFIKAT'}_UKK_${(name || 'Siswa').replace(/\s+/g, '_')}.pdf`
