/*
 * Turns a student's report detail into the card of the summative report: identity, subjects with
 * their mean and up to four scores, absences, note and signatures. sumatifCardOf splits the rows
 * into general and vocational ones, and buildSumatifRow makes each of them printable. The result
 * is plain text for the page to lay out.
 */
import { isVocational } from '@/academic/rules'
import type { RaporDetail, RaporMapelRow } from '@/grades/rules'

import {
  absenceFacts,
  breakAddress,
  faseOf,
  isEvenSemester,
  isOfSemester,
  issueDayOf,
  issuerOf,
  longDate,
  orDash,
  periodNamesOf,
  schoolOf,
  type PeriodNames,
  type RaporSchool,
} from './paper'

// This report splits the subjects in its own way, not as the semester report does.
const vocationalNames =
  /MATEMATIKA|INGGRIS|INFORMATIKA|IPAS|ALAM|DASAR|PROGRAM KEAHLIAN|KONSENTRASI|KODING|KEWIRAUSAHAAN|PKK/i
/**
 * Either the subject's group or a word in its name is enough. The names match in part and in any
 * case, so 'Bahasa Inggris' counts. The test matters in vocational schools only, see isOfTrade.
 */
const isVocationalRow = (row: RaporMapelRow) =>
  /KEJURUAN|PILIHAN/i.test(row.kelompok_mapel) || vocationalNames.test(row.mapel_name)

function scoresOf(row: RaporMapelRow) {
  const slots = [row.sumatif_1, row.sumatif_2, row.sumatif_3, row.sumatif_4]
  // One recorded score is enough to keep all four places, gaps included, so that the third score
  // stays third.
  if (slots.some((score) => score !== null)) return slots
  const [first, ...others] = row.nilai_components.map(({ nilai }) => nilai)
  // Without recorded scores the components fill the places in their order. Where there are none of
  // these either, the final mark stands in the first place; a final mark of 0 leaves it empty.
  return [first ?? (row.nilai_akhir || null), ...others]
}

export function buildSumatifRow(row: RaporMapelRow) {
  // The first value above zero wins: a summative mean of 0 with a final mark of 78.4 prints 78. If
  // neither is positive, a dash is printed.
  const mean = [row.rata_rata_sumatif, row.nilai_akhir].find((value) => value !== null && value > 0)
  const scores = scoresOf(row)
  return {
    name: orDash(row.mapel_name),
    mean: mean ? String(Math.round(mean)) : '-',
    slots: [0, 1, 2, 3].map((place) => String(scores[place] ?? '')),
  }
}

export type SumatifCard = ReturnType<typeof sumatifCardOf>

export function sumatifCardOf(detail: RaporDetail, known: RaporSchool, given: PeriodNames = {}) {
  const school = schoolOf(detail, known)
  const { siswa, nilai_akademik: rows } = detail
  const { tahun, semester } = periodNamesOf(detail, given, school.settings)
  const isEven = isEvenSemester(semester)
  const general = school.settings?.tanggal_rapor
  // The general date counts only if it lies in the semester of this report; otherwise issueDayOf
  // chooses.
  const isGeneral = !!general && isOfSemester(general, tahun, isEven)
  // In other schools no row passes, so all subjects stand under A and the empty group B is
  // dropped. The letters are fixed here: B keeps its letter even when A is empty.
  const isOfTrade = (row: RaporMapelRow) => isVocational(school.jenjang) && isVocationalRow(row)
  return {
    nama: siswa.nama_siswa,
    semester,
    identity: [
      ['Nama', orDash(siswa.nama_siswa).toUpperCase(), 'Kelas', orDash(siswa.kelas)],
      ['NIS/NISN', `${orDash(siswa.nis)} / ${orDash(siswa.nisn)}`, 'Fase', faseOf(siswa.tingkat)],
      ['Nama Sekolah', orDash(school.nama).toUpperCase(), 'Semester', orDash(semester)],
      ['Alamat', breakAddress(school.alamat), 'Tahun Pelajaran', orDash(tahun)],
    ],
    groups: [
      { title: 'A. Kelompok Umum', subjects: rows.filter((row) => !isOfTrade(row)).map(buildSumatifRow) },
      { title: 'B. Kelompok Kejuruan', subjects: rows.filter(isOfTrade).map(buildSumatifRow) },
    ].filter(({ subjects }) => subjects.length > 0),
    absences: absenceFacts(detail.absensi),
    note: detail.catatan_wali || 'Pertahankan semangat belajarnya',
    signing: {
      place: school.kota,
      // This report goes by the general date first.
      date: longDate(isGeneral ? general : issueDayOf(school.settings, isEven)),
      homeroom: detail.wali_kelas,
      principal: issuerOf(school).principal,
    },
  }
}
