/*
 * Turns a placement, the student's row, the class and period and the school into the data of the
 * internship's report card, and that data into the four rows of its table. `buildRaporPklData`
 * comes first and `pklObjectivesOf` reads its result, so both show the same scores. The types of a
 * student, a period and a placed internship are declared here too, and `scoresOf` and
 * `endedInFirstHalf` also serve the certificate and the lookup of earlier years.
 */
import { schoolYearOfMonth } from '@/academic/periods/rules'
import { formatTanggalIndonesia } from '@/core/dates'
import { asNumber } from '@/core/numbers'
import { getTenantToday } from '@/core/time'
import { isEvenSemester, issueDayOf, issuerOf, type ListedStudent, type RaporSchool } from '@/grades/papers/rules'
import type { Absences, DokumenEligibility, KnownAbsences, RaporSigner } from '@/grades/rules'
import { PKL_SCORES } from '@/internship/grading/rules'
import { remarksOf, type PenempatanFields } from '@/internship/placements/rules'

import { knownNis, majorOf, studentIdOf } from './placements'

export type PklStudent = ListedStudent & Partial<KnownAbsences> & { dokumen_eligibility?: DokumenEligibility | null }

/** The class and period that the internship's papers are printed for. */
export type PklClass = {
  /**
   * `periodThen` leaves ids and names blank, never undefined, where it finds no class or semester,
   * so readers test for an empty string.
   */
  kelasId: string
  kelasNama: string
  tahunPelajaranId: string
  tahunPelajaranNama: string
  semesterId: string
  semesterNama: string
  waliKelas: RaporSigner
}

/** A placement, with the class and period of its papers. */
export type Placed = { placement: PenempatanFields; of: PklClass }

/**
 * For each score the first source that has a number wins, so the order of the arguments is the
 * order of precedence. A 0 is a number and stops the search. With 70 for `soft_kerjasama` in the
 * first source and 0 for `hard_sop_k3lh` in the second, both are kept, and names found in neither
 * become null.
 */
export const scoresOf = (...sources: PenempatanFields[]) =>
  Object.fromEntries(
    PKL_SCORES.map((name) => [
      name,
      sources.reduce<number | null>((found, one) => found ?? asNumber(one[name]) ?? null, null),
    ]),
  ) as Record<(typeof PKL_SCORES)[number], number | null>

/** Whether it has gone on over the summer: the report cards of its year were issued before it ended. */
const outlivesYear = ({ tanggal_selesai: end }: PenempatanFields, { tahunPelajaranNama: tahun }: PklClass) =>
  !!end && !!tahun && schoolYearOfMonth([end, getTenantToday()].sort()[0]!) > tahun

/** An internship is reported in the semester in which it ended. Who is back in January still belongs to the first. */
export const endedInFirstHalf = ({ tanggal_selesai: end }: PenempatanFields, tahun: string) =>
  !!end && !!tahun && end.slice(0, 7) <= `${Number(tahun.slice(0, 4)) + 1}-01`

/**
 * Follows the builder's return value, so `pklObjectivesOf` and the templates are checked against
 * what is really built.
 */
export type RaporPklData = ReturnType<typeof buildRaporPklData>

/**
 * `row` may be undefined, for a placement whose student is not in the list at hand. Each value
 * taken from it therefore has another source or a default.
 */
export function buildRaporPklData(
  placement: PenempatanFields,
  row: PklStudent | undefined,
  of: PklClass,
  school: RaporSchool,
) {
  const { Siswa, Mitra, Pembimbing } = placement
  const { settings } = school
  const { place, principal } = issuerOf(school)
  const major = majorOf(Siswa)
  // Also stands in for the programme and the major when neither the student nor the placement
  // names one.
  const kelas = of.kelasNama || Siswa?.Kelas?.nama_kelas || ''
  const reportDay = issueDayOf(settings, isEvenSemester(of.semesterNama))
  // The semester's report day holds unless the internship went on into the next school year; then
  // the certificate's date is used, and today if there is none. The end is capped at today, so one
  // that still lies ahead does not count yet. For '2024/2025' and an end on 2025-08-08 the report
  // day is passed over.
  const day = (!outlivesYear(placement, of) && reportDay) || placement.referensi_sertifikat?.tanggal_terbit
  // As on the grade sheet, a stored 0 does not hide what the daily attendance has counted since.
  const days = (kind: keyof Absences) =>
    placement[`${kind}_pkl`] || (placement[`auto_${kind}`] ?? placement[`${kind}_pkl`] ?? row?.[kind] ?? 0)
  // Texts fall through with `||`, so an empty string counts as missing, while the final score uses
  // `??` and keeps a 0. In `days` a stored count above 0 wins, then the attendance's count, then
  // the stored 0, and last the student's row.
  return {
    siswa: {
      id: row?.id || studentIdOf(placement),
      // The placement has been read just now, and the desk's list may be older than a correction.
      nama_siswa: Siswa?.nama_siswa || row?.nama_siswa || 'Siswa',
      nis: Siswa?.nis || (row && knownNis(row)) || '-',
      nisn: Siswa?.nisn || row?.nisn || '-',
      nama_kelas: kelas,
      program_keahlian: major.programme || placement.program_keahlian || kelas || '-',
      konsentrasi_keahlian: major.name || placement.konsentrasi_keahlian || kelas,
    },
    pkl: {
      mitra_nama: Mitra?.nama || placement.mitra_nama || 'DUDI MITRA',
      mitra_alamat: placement.alamat_dudi || Mitra?.alamat || '',
      tanggal_mulai: placement.tanggal_mulai,
      tanggal_selesai: placement.tanggal_selesai,
      instruktur_nama: placement.instruktur_nama || Mitra?.pic_nama || placement.penanggung_jawab_nama || '',
      pembimbing_nama: Pembimbing?.nama_guru || Pembimbing?.nama || '',
      pembimbing_nip: Pembimbing?.nip || '',
      catatan_pkl: remarksOf(placement).remark || '-',
      deskripsi_tp: placement.deskripsi_tp || Mitra?.deskripsi_tp || '',
      sakit_pkl: days('sakit'),
      izin_pkl: days('izin'),
      alpa_pkl: days('alpa'),
    },
    penilaian: {
      ...scoresOf(placement),
      nilai_akhir_pkl: placement.nilai_akhir_pkl ?? null,
      predikat_pkl: placement.predikat_pkl || null,
    },
    sekolah: { nama: school.nama || '-', kota: place, kepala_sekolah: principal.nama, nip_kepala: principal.nip },
    wali_kelas: of.waliKelas,
    tahun_pelajaran: of.tahunPelajaranNama,
    semester: of.semesterNama,
    tanggal_terbit: formatTanggalIndonesia(day || getTenantToday()),
  }
}

/** The four rows of the report's table. Without a score nothing is said about the student. */
export function pklObjectivesOf({ penilaian, pkl }: RaporPklData) {
  // Unassessed soft skills are dropped, so the average covers only those with a score: 70 and 80
  // with the rest empty give 75. With none at all the row gets null, which also avoids dividing by
  // zero.
  const soft = PKL_SCORES.filter((name) => name.startsWith('soft')).flatMap((name) => penilaian[name] ?? [])
  // The test is for null, not for a falsy value: a score of 0 is printed as '0' with its
  // description. Rounding happens only here, so 79.5 shows as 80 while the data keeps 79.5.
  const objective = (title: string, score: number | null, description: string) =>
    score === null ? { title, score: '-', description: '-' } : { title, score: String(Math.round(score)), description }
  // The order of the rows is fixed, and the tests pick them by position. An objective of nothing
  // but spaces is trimmed away and gives the bracketed notice instead.
  return [
    objective(
      'Menerapkan soft skill yang dibutuhkan dalam dunia kerja (tempat PKL)',
      soft.length ? soft.reduce((sum, score) => sum + score, 0) / soft.length : null,
      'Peserta didik sudah memiliki soft skill sesuai harapan dalam melaksanakan komunikasi telepon sesuai kaidah, memiliki etos kerja, menunjukan kemandirian, menunjukan kerjasama namun masih perlu di tingkatkan dalam hal, menunjukan integritas (antara lain jujur, disiplin,komitmen dan tanggung jawab), menunjukan kepedulian sosial dan lingkungan',
    ),
    objective(
      'Menerapkan norma, POS dan K3LH yang ada pada dunia Kerja (Tempat PKL)',
      penilaian.hard_sop_k3lh,
      'Peserta didik sudah memiliki soft skill sesuai harapan dalam melaksanakan pekerjaan sesuai POS namun masih perlu ditingkatkan dalam hal, menggunakan APD dengan tertib dan benar',
    ),
    objective(
      'Menerapkan Kompetensi teknis yang sudah dipelajari di sekolah dan/atau baru di pelajari pada dunia kerja (tempat PKL)',
      penilaian.hard_kompetensi_teknis,
      pkl.deskripsi_tp.trim() ||
        '[Tujuan Pembelajaran belum dirumuskan oleh Ketua Program Keahlian untuk tahun ajaran aktif]',
    ),
    objective(
      'Memahami alur bisnis dunia kerja tempat PKL',
      penilaian.hard_alur_bisnis,
      'Peserta didik telah mampu membekali kemandiriannya dengan menguasai dan menjelaskan rencana usaha yang akan dilaksanakan namun masih perlu bimbingan dalam mengidentifikasi kegiatan usaha di tempat kerja',
    ),
  ]
}
