// The grades of the first school are not stored but worked out, as its attendance is: for the same pupil, subject and
// semester always the same. Whatever somebody saves lies over them.
import { computeNilaiRaporFinal, mapSlots } from '../../src/grades/nilai.ts'
import { general } from '../academic/subjects.ts'
import { text } from '../engine/action.ts'
import { openingPeriod } from '../engine/clock.ts'
import type { Row } from '../engine/store.ts'
import { chance } from '../seed/history.ts'
import { pick } from '../seed/names.ts'

type Semester = Row<'academic/semester'>
type Kelas = Row<'academic/kelas'>

/**
 * Anchored at both ends with exactly four digits, so `siswa-0012` passes and `siswa-00123` does
 * not. Pupils with other ids get no worked-out grade and only empty notes.
 */
const isSeededPupil = (id: string) => /^siswa-\d{4}$/.test(id)
const isSeededSemester = ({ id }: Semester) => /^tp-\d{4}-/.test(id)

/**
 * Has to give the same spelling as the stored semester ids, lower case included, because
 * `isHistory` compares the two as plain strings.
 */
function presentSemesterId() {
  const { start, semester } = openingPeriod()
  return `tp-${start}-${semester.toLowerCase()}`
}

/**
 * Any seeded semester except the opening one counts, without comparing dates, so a seeded semester
 * after it would count as history too.
 */
export const isHistory = (semester: Semester) => isSeededSemester(semester) && semester.id !== presentSemesterId()

/** What a class of this grade and major has always been taught. */
export const usualSubjects = ({ tingkat, jurusan_id }: Kelas) => [
  ...general.filter(([, , tenth, later]) => (tingkat === 10 ? tenth : later)).map(([code]) => code),
  `${tingkat === 10 ? 'D' : 'K'}-${text(jurusan_id)}`,
]

/** Of how many in a thousand the running semester has a grade. The demo teachers' classes show every state. */
const filled: Record<string, number> = {
  'x-akl-1 MTK': 1000,
  'x-akl-2 MTK': 500,
  'x-dkv-1 MTK': 0,
  'xi-pplg-1 SEJ': 500,
  'xi-pplg-1 BSU': 0,
}
/**
 * An entry in `filled` wins over the usual share. The `??` matters: with `||` an entry of 0 would
 * fall through to `usual`.
 */
function shareFilled(kelas: string, mapel: string) {
  const usual = kelas.includes('pplg') ? 1000 : pick([1000, 1000, 1000, 1000, 600, 0], chance(kelas, mapel))
  return filled[`${kelas} ${mapel}`] ?? usual
}

/**
 * Subjects without an entry here, such as the `D-` and `K-` ones, get the general sentence in
 * `workedOutGrade`.
 */
const competences: Record<string, string> = {
  PAI: 'Menganalisis cabang iman dan menerapkan akhlak terpuji dalam pergaulan',
  PPKN: 'Menganalisis penerapan nilai Pancasila dalam kehidupan berbangsa',
  BIN: 'Menulis teks argumentasi dan menyajikan gagasan secara runtut',
  PJOK: 'Mempraktikkan keterampilan gerak permainan dan latihan kebugaran',
  SEJ: 'Menjelaskan pergerakan kebangsaan dari sumber sejarah',
  MTK: 'Menyelesaikan masalah barisan, deret, dan fungsi kuadrat',
  BIG: 'Memahami dan menyusun teks prosedur lisan dan tulis',
}

export function workedOutGrade(siswa_id: string, kelas: Kelas, mapel_id: string, semester: Semester) {
  if (!isSeededPupil(siswa_id) || !isSeededSemester(semester) || !usualSubjects(kelas).includes(mapel_id))
    return undefined
  // Only the running semester can have gaps; a past one is filled for every usual subject.
  if (!isHistory(semester) && chance(siswa_id, mapel_id) >= shareFilled(kelas.id, mapel_id)) return undefined
  // The first part hangs on the pupil alone, so a strong pupil is strong in all subjects; the
  // second shifts with subject and semester. Together they give 72 to 94.
  const level = 76 + (chance(siswa_id) % 13) + (chance(siswa_id, mapel_id, semester.id) % 11) - 4
  // Each slot strays from -6 to +6 around the level, so 94 could reach 100 and 72 could fall to
  // 66.
  const slots = mapSlots((slot) => Math.min(100, level + (chance(siswa_id, mapel_id, semester.id, slot) % 13) - 6))
  return {
    ...slots,
    nilai_rapor_final: computeNilaiRaporFinal(slots),
    deskripsi_cp: competences[mapel_id] ?? 'Menerapkan konsep dan prosedur kerja sesuai capaian pembelajaran',
  }
}

const notes = [
  'Pertahankan prestasi dan semangat belajarmu.',
  'Tingkatkan kedisiplinan dan keaktifan di kelas.',
  'Perkembangan belajar baik. Teruslah berlatih secara mandiri.',
]

export const workedOutNotes = (siswa_id: string, semester: Semester) => {
  // The running semester has no notes yet, even where it already has grades.
  const isKnown = isSeededPupil(siswa_id) && isHistory(semester)
  return {
    catatan_wali: isKnown ? pick(notes, chance(siswa_id, semester.id)) : '',
    catatan_kokurikuler: '',
    keputusan_transisi: isKnown && semester.nama_semester === 'Genap' ? 'NAIK' : '',
  }
}
