/*
 * Turns a cadet's grades into the data of two papers: the certificate and the row of a mail merge.
 * A certificate is built from the stored row, while a mail merge row takes its scores as an
 * argument. `withWorkingScores` then lays the scores of the sheet over such a row. Scoring itself
 * is left to `./scores`, and this code decides which source wins and what stands in for a missing
 * value.
 */
import { JENIS_KELAMIN_LABELS } from '@/academic/reference/rules'
import { formatTanggalIndonesia } from '@/core/dates'
import { fileWord } from '@/core/fileNames'

import {
  eachPillar,
  finalScore,
  gradeOf,
  narrativeOf,
  outcomeOf,
  PILLARS,
  predicateOf,
  predicateWords,
  scoreFields,
  trainingMode,
  weightsOf,
  type KetarunaanNilaiRow,
  type KetarunaanSkema,
  type Scores,
} from './scores'

/** What the grades on a paper belong to. An empty text is unknown. */
export type GradeContext = { skema: KetarunaanSkema; today: string } & Record<
  'kelasId' | 'kelasNama' | 'jurusanNama' | 'tahun' | 'semester',
  string
>

/**
 * `today` must begin with the four digits of the year. With 2026 and the serial 001 the result is
 * 421.5/KETARUNAAN/2026/001.
 */
const certificateNumber = (today: string, serial: string) => `421.5/KETARUNAAN/${today.slice(0, 4)}/${serial}`

type CertificateSources = GradeContext & {
  /** As typed into the dialog. */
  number?: string
  /**
   * A typed line wins over `titimangsa`, and that one over the city with today's date. A line of
   * nothing but spaces counts as not typed.
   */
  dateLine?: string
  city: string
  titimangsa?: string
  /**
   * Used only where the cadet's row, and for class and major also the context, has nothing.
   */
  identity?: Partial<Record<'nama' | 'nis' | 'nisn' | 'namaKelas' | 'jurusanNama', string>>
}

/** What a certificate says of its cadet. Letterhead and signers are the print desk's. */
export function certificateData(row: KetarunaanNilaiRow, { skema, today, identity = {}, ...from }: CertificateSources) {
  // Its own total of sessions wins in the summary, because it is spread over the computed one.
  // Without it, 10 discipline and 6 duha sessions give 16.
  const { presensi } = row
  // Only what was saved stands on a certificate, and a pillar that nobody has graded was saved as 0.
  const scores = eachPillar((pillar) => row[`nilai_${pillar}`] ?? 0)
  // A score of 0 means ungraded, unless the pillar has no weight. With weights 50, 50, 0 and 0,
  // the scores 80, 70, 0 and 0 are complete, but 80, 0, 0 and 0 are not.
  const isGraded = PILLARS.every((pillar) => scores[pillar] || !skema[`bobot_${pillar}`])
  // The sum that was locked is the report card's. Until then it follows the weights, as on the sheet.
  const locked = row.is_locked && isGraded ? row : undefined
  // Undefined while a weighted pillar is missing, even on a locked row. A locked sum that is
  // absent or 0 is calculated again from the scores.
  const nilai_akhir = isGraded ? locked?.nilai_akhir || finalScore(scores, skema) : undefined
  // A locked predicate of "-" says nothing, so it is replaced by the one that follows from the
  // final score.
  const predikat = locked?.predikat && locked.predikat !== '-' ? locked.predikat : predicateOf(nilai_akhir)
  return {
    nomor_sertifikat: from.number?.trim() || certificateNumber(today, row.nis || '001'),
    tanggal_terbit: from.dateLine?.trim() || from.titimangsa || `${from.city}, ${formatTanggalIndonesia(today)}`,
    tempat_terbit: from.city,
    mode_pelatihan: skema.mode_pelatihan,
    tahun_pelajaran: from.tahun || '-',
    semester: from.semester || '-',
    siswa: {
      id: row.siswa_id,
      nama_siswa: row.nama_siswa || identity.nama || 'TARUNA',
      nis: row.nis || identity.nis || '-',
      nisn: row.nisn || identity.nisn || '-',
      jenis_kelamin: row.jenis_kelamin || '-',
      nama_kelas: from.kelasNama || row.nama_kelas || identity.namaKelas || '-',
      jurusan_nama: from.jurusanNama || row.jurusan_nama || identity.jurusanNama || '-',
    },
    penilaian: {
      ...scoreFields(scores),
      nilai_akhir,
      predikat,
      // As the sheet and the report card word it.
      deskripsi_rapor: row.deskripsi_rapor || (isGraded ? narrativeOf(predikat) : '-'),
      ...weightsOf(skema),
    },
    presensi_summary: presensi
      ? { total_sesi_terlaksana: (presensi.total_sesi_disiplin ?? 0) + (presensi.total_sesi_duha ?? 0), ...presensi }
      : undefined,
  }
}

export type SertifikatKetarunaanData = ReturnType<typeof certificateData>

export type Issuer = Partial<Record<'name' | 'npsn' | 'address' | 'city' | 'principal' | 'principalNip', string | null>>

const DOTS = '....................'

/**
 * The "-" stands for no predicate yet and is passed on as it is, without looking up words or an
 * outcome for it.
 */
const verdict = (predikat: string) => ({
  predikat,
  predikat_label: predikat === '-' ? '-' : predicateWords(predikat),
  keterangan: predikat === '-' ? '-' : outcomeOf(predikat),
})

/** One row of the mail merge, made of the sheet. */
export function mailMergeRecord(
  row: KetarunaanNilaiRow,
  scores: Scores,
  no: number,
  context: GradeContext,
  school: Issuer,
) {
  const { skema, today } = context
  // Calculated from the scores passed in, so a locked sum in the row plays no part here, unlike on
  // the certificate.
  const { final, letter } = gradeOf(scores, skema)
  const kelas = row.nama_kelas || context.kelasNama
  // "X TBSM 1" gives X as the grade and TBSM as the major. They serve only where the row, and for
  // the major also the context, names none. An empty class name ends in the fixed values 10 and
  // "Umum".
  const [grade, major] = kelas.split(/\s+/)
  const name = row.nama_siswa || ''
  const gender = row.jenis_kelamin || '-'
  const town = school.city || DOTS
  return {
    no,
    siswa_id: row.siswa_id,
    nis: row.nis ?? '',
    nisn: row.nisn ?? '',
    nama_taruna: name,
    nama_lengkap: name,
    nama_siswa: name,
    jenis_kelamin: gender,
    jk: gender,
    jk_label: JENIS_KELAMIN_LABELS[gender] ?? '-',
    kelas_id: row.kelas_id || context.kelasId,
    kelas,
    rombel: kelas,
    tingkat: row.tingkat || grade || '10',
    jurusan_id: row.jurusan_id ?? '',
    jurusan: row.jurusan_nama || context.jurusanNama || major || 'Umum',
    kode_jurusan: row.kode_jurusan || major || '',
    tahun_pelajaran: context.tahun || '-',
    semester: context.semester || '-',
    mode_pelatihan: trainingMode(skema.mode_pelatihan),
    ...scoreFields(scores),
    ...weightsOf(skema),
    nilai_akhir: final,
    ...verdict(letter),
    deskripsi_capaian: row.deskripsi_rapor ?? '',
    deskripsi_rapor: row.deskripsi_rapor ?? '',
    nomor_sertifikat: certificateNumber(today, row.nis || String(no).padStart(3, '0')),
    tempat_terbit: town,
    tanggal_terbit: `${town}, ${formatTanggalIndonesia(today)}`,
    tanggal_cetak: formatTanggalIndonesia(today),
    nama_sekolah: school.name || DOTS,
    npsn: school.npsn ?? '',
    alamat_sekolah: school.address ?? '',
    kota_sekolah: town,
    kepala_sekolah: school.principal || DOTS,
    nip_kepala_sekolah: school.principalNip || DOTS,
    is_locked: !!row.is_locked,
  }
}

/**
 * Derived from the function, so a field added there becomes a column of the export without a
 * second list to keep up.
 */
export type KetarunaanMailMergeRecord = ReturnType<typeof mailMergeRecord>

/** What was typed on the sheet is not stored yet. */
export function withWorkingScores(record: KetarunaanMailMergeRecord, scores: Scores, skema: KetarunaanSkema) {
  // Final score, pillars and predicate are replaced together, so they agree with the sheet. When
  // the scores yield no letter, the record keeps the predicate it had. The description is not
  // touched.
  const { final, letter } = gradeOf(scores, skema)
  return {
    ...record,
    ...scoreFields(scores),
    nilai_akhir: final,
    ...verdict(letter === '-' ? record.predikat : letter),
  }
}

/** Without a class, all of them are meant. */
export const mailMergeFileName = (year: string, kelas = 'Semua Rombel') =>
  `Nilai_Ketarunaan_MailMerge_${fileWord(kelas)}_${(year || '-').replace('/', '-')}`
