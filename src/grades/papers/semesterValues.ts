/*
 * Turns a student's report detail and the school's facts into the card that the semester pages are
 * drawn from. Subjects are grouped, sorted and put into words here, and missing values become
 * dashes, so that the drawing has nothing left to decide about the data. semesterCardOf brings it
 * all together; groupSubjects works on any rows that carry a subject's name, group and order.
 */
import { isVocational, levelOf } from '@/academic/rules'
import {
  buildCompetencyDescription,
  getRaporMapelOrder,
  RAPOR_GROUPS,
  raporGroupOf,
  type RaporDetail,
  type RaporMapel,
  type RaporMapelRow,
} from '@/grades/rules'
import { graduatingGrade } from '@/students/promotion/rules'

import {
  absenceFacts,
  breakAddress,
  faseOf,
  issueDayOf,
  issuerOf,
  longDate,
  orDash,
  periodNamesOf,
  schoolOf,
  type Fact,
  type PeriodNames,
  type RaporSchool,
} from './paper'

const names = new Intl.Collator('id')

/** The groups that have subjects, each in the order of the report card. */
export function groupSubjects<Row extends RaporMapel>(rows: Row[], jenjang: string) {
  const kind = isVocational(jenjang) ? 'SMK' : 'SMA'
  // A missing, zero or negative order counts as 999 and goes behind the explicit ones. Rows with
  // orders 2, 5 and null come out in that sequence; those that tie go by the usual order of the
  // group, then by name.
  const explicit = ({ urutan }: Row) => (urutan && urutan > 0 ? urutan : 999)
  return RAPOR_GROUPS.map((group) => {
    const usual = (row: Row) => getRaporMapelOrder(row.mapel_name, group, kind, row.urutan)
    const subjects = rows
      .filter((row) => raporGroupOf(row.kelompok_mapel, row.mapel_name, kind === 'SMK') === group)
      .sort((a, b) => explicit(a) - explicit(b) || usual(a) - usual(b) || names.compare(a.mapel_name, b.mapel_name))
    return { group, subjects }
  }).filter(({ subjects }) => subjects.length > 0)
}

function subjectLine(row: RaporMapelRow) {
  // A zero counts as a mark only where there are components behind it. A final mark of 0 without
  // components prints as a dash, with one component as 0.
  const isGraded = row.nilai_akhir !== null && (row.nilai_akhir > 0 || row.nilai_components.length > 0)
  const score = isGraded ? String(Math.round(row.nilai_akhir!)) : '-'
  const { text, isFallback } = buildCompetencyDescription(row, score)
  return { name: orDash(row.mapel_name), score, isGraded, competence: text, isFallback }
}

function programmeFacts({ siswa }: RaporDetail, jenjang: string): Fact[] {
  // Outside vocational schools there is one line or none. An empty list makes the header leave out
  // the block along with its gap.
  if (!isVocational(jenjang)) return siswa.peminatan ? [['Peminatan / Kelompok', siswa.peminatan]] : []
  return [
    ['Bidang Keahlian', orDash(siswa.bidang_keahlian)],
    ['Program Keahlian', orDash(siswa.program_keahlian || siswa.konsentrasi_keahlian)],
    ['Konsentrasi Keahlian', orDash(siswa.konsentrasi_keahlian)],
  ]
}

/**
 * Keys are compared after trimming and in capitals, so ' naik ' finds NAIK. A code not listed here
 * is printed as it came, and an empty one as a dash.
 */
const decisions: Record<string, string> = {
  NAIK: 'Naik ke kelas berikutnya',
  MENETAP: 'Tinggal di kelas yang sama',
  LULUS: 'Lulus',
}
/**
 * The same codes read differently in the last grade, where going up means graduating.
 */
const finalDecisions: typeof decisions = { ...decisions, NAIK: 'Lulus', MENETAP: 'Tidak lulus' }

export type SemesterCard = ReturnType<typeof semesterCardOf>

/**
 * Names of the year and semester can be given by the caller. Group letters follow the groups that
 * are left after the empty ones are dropped, so a report without the second group still runs A, B,
 * C.
 */
export function semesterCardOf(detail: RaporDetail, known: RaporSchool, given: PeriodNames = {}) {
  const { siswa, keputusan_transisi: decision } = detail
  const school = schoolOf(detail, known)
  const { settings } = school
  const { tahun, semester } = periodNamesOf(detail, given, settings)
  // Either sign is enough: the flag of the detail or the word in the semester's name. It decides
  // whether a decision is printed and goes into the choice of the issue date.
  const isGenap = detail.is_genap || /genap/i.test(semester)
  // Matched by its exact name. Without a match, or without a list of majors, only the school's
  // usual length is left to go by.
  const major = school.majors?.find(({ nama }) => nama === siswa.konsentrasi_keahlian)
  // That other majors take a fourth year says nothing of this one.
  const usual = levelOf({ jenjang: school.jenjang, durasi_smk: school.durasi_smk })
  const lastGrade = graduatingGrade(major?.durasi_jurusan, usual.tingkatMax)
  // With 12 as the last grade, MENETAP gives 'Tidak lulus' in grade 12 and 'Tinggal di kelas yang
  // sama' in grade 11. An unknown grade counts as 0 and so gets the ordinary wording.
  const outcomes = (siswa.tingkat ?? 0) >= lastGrade ? finalDecisions : decisions
  return {
    nama: siswa.nama_siswa,
    semester,
    student: [
      ['Nama Peserta Didik', orDash(siswa.nama_siswa)],
      ['NIS/NISN', `${orDash(siswa.nis)} / ${orDash(siswa.nisn)}`],
      ['Nama Sekolah', school.nama || 'SEKOLAH'],
      ['Alamat', breakAddress(school.alamat)],
    ] as Fact[],
    programme: programmeFacts(detail, school.jenjang),
    period: [
      ['Kelas', orDash(siswa.kelas)],
      ['Fase', faseOf(siswa.tingkat)],
      ['Semester', orDash(semester)],
      ['Tahun Pelajaran', orDash(tahun)],
    ] as Fact[],
    groups: groupSubjects(detail.nilai_akademik, school.jenjang).map(({ group, subjects }, place) => ({
      title: `${'ABCD'[place]}. ${group}`,
      subjects: subjects.map(subjectLine),
    })),
    cocurricular: orDash(detail.catatan_kokurikuler),
    clubs: detail.ekstrakurikuler.map(({ nama, predikat, keterangan }) => [nama, predikat, keterangan].map(orDash)),
    absences: absenceFacts(detail.absensi),
    note: orDash(detail.catatan_wali),
    /** Only at the end of the year. */
    decision: isGenap ? (outcomes[decision.trim().toUpperCase()] ?? orDash(decision)) : undefined,
    signing: { ...issuerOf(school), date: longDate(issueDayOf(settings, isGenap)), homeroom: detail.wali_kelas },
  }
}
