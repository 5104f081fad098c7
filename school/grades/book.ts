// The grade book: who sat in a class, what it was taught and by whom, and each pupil's grade.
import { computeNilaiRaporFinal, mapSlots, SLOT_KEYS } from '../../src/grades/nilai.ts'
import { activeSemester } from '../academic/periods.ts'
import {
  cameAfter,
  classIn,
  isGenap,
  neverCame,
  placeInTime,
  registrationIn,
  semesterOn,
  studentsIn,
} from '../academic/seating.ts'
import { curriculumOf } from '../curriculum/structure.ts'
import { educators, holdersOf, own, where } from '../engine/access.ts'
import { Refusal, text } from '../engine/action.ts'
import type { Doc, Records, Row } from '../engine/store.ts'
import { isHistory, usualSubjects, workedOutGrade } from './history.ts'

export type Semester = Row<'academic/semester'>
export type Kelas = Row<'academic/kelas'>
export type Siswa = Row<'academic/siswa'>
export type Mapel = Row<'academic/mapel'>
export type Grade = Row<'rapor/nilai'>
export type Sheet = { kelas: Kelas; mapel: Mapel; semester: Semester }

/** The school's pass mark. */
export const KKM = 75

/** Those who read the grades of every class. */
export const offices = [
  'rapor.manage',
  'academic.pleno.view',
  holdersOf('KEPALA_SEKOLAH', 'TU_KEPALA', 'TU_PERSURATAN', 'TU_KEPEGAWAIAN', 'KESISWAAN', 'BPBK', 'HUBIN'),
]

export const isThisYear = (records: Records, semester?: Semester) =>
  semester?.tahun_pelajaran_id === activeSemester(records)?.tahun_pelajaran_id

/** Leading a class today gives no right to those who sat in it in earlier years. */
export const itsHomeroom = where(
  own.homeroom(),
  ({ semester_id }, { records }) => !semester_id || isThisYear(records, records.get('academic/semester', semester_id)),
)

/** Those who read all grades of a class, judged on `about(…)`. */
export const classReaders = [...offices, itsHomeroom, own.major()]

/** Those assigned to the sheet that `about(…)` names. */
export const itsTeachers = where(educators, (row, { records, user }) => {
  const kelas = records.get('academic/kelas', row.kelas_id)
  return (
    !!kelas && !!teachersOf(records, kelas, text(row.semester_id)).get(text(row.mapel_id))?.includes(text(user.guru_id))
  )
})

/** Entering grades is a right of its own: without it, an assignment only lets its teacher read. */
export const gradingRight = 'academic.activities.grades.update'

/** What the rules for own rows look at. */
export const about = ({ kelas, mapel, semester }: Pick<Sheet, 'kelas'> & Partial<Sheet>) => ({
  kelas_id: kelas.id,
  jurusan_id: kelas.jurusan_id,
  mapel_id: mapel?.id,
  semester_id: semester?.id,
})

function known<Found>(row: Found | undefined, name: string): Found {
  if (!row) throw new Refusal(404, `${name} tidak ditemukan.`)
  return row
}

type Ids = Partial<Record<'kelas_id' | 'mapel_id' | 'siswa_id' | 'semester_id' | 'tahun_pelajaran_id', string | null>>

export function semesterIn(records: Records, { semester_id, tahun_pelajaran_id }: Ids) {
  const semester = known(
    semester_id ? records.get('academic/semester', semester_id) : activeSemester(records),
    'Semester',
  )
  if (tahun_pelajaran_id && tahun_pelajaran_id !== semester.tahun_pelajaran_id) {
    throw new Refusal(422, 'Semester tidak termasuk dalam tahun pelajaran yang dipilih.')
  }
  return semester
}
export const kelasIn = (records: Records, ids: Ids) => known(records.get('academic/kelas', ids.kelas_id), 'Kelas')
export const siswaIn = (records: Records, ids: Ids) => known(records.get('academic/siswa', ids.siswa_id), 'Siswa')
export const sheetIn = (records: Records, ids: Ids): Sheet => ({
  kelas: kelasIn(records, ids),
  mapel: known(records.get('academic/mapel', ids.mapel_id), 'Mata pelajaran'),
  semester: semesterIn(records, ids),
})

export { classIn as kelasOf, isGenap }

/** Who is received in the holidays, while the semester before them still runs, has no grades in it. */
export const pupilsOf = (records: Records, kelas: Kelas, semester: Semester) =>
  studentsIn(records, kelas.id, semester).filter((siswa) => !cameAfter(semester, siswa))

const isVocational = (records: Records, mapel_id: unknown) =>
  /KEJURUAN/i.test(records.get('academic/mapel', text(mapel_id))?.kelompok ?? '')

/**
 * Whether a class may have what is assigned to its major or to the whole school. A subject that the year's curriculum does
 * not know is for all; a vocational one is not for the whole school, as far as the class has its own.
 */
function mayHave(records: Records, kelas: Kelas, { mapel_id, jurusan_id }: Doc, semester_id: string) {
  const tahun_pelajaran_id = records.get('academic/semester', semester_id)?.tahun_pelajaran_id
  const { id: kelas_id, tingkat } = kelas
  const lessons = records.find('kurikulum/jadwal-kbm', { kelas_id, semester_id })
  if (curriculumOf(records, kelas, mapel_id, tahun_pelajaran_id) || lessons.some((one) => one.mapel_id === mapel_id))
    return true
  const curriculum = records.find('kurikulum/struktur', { tahun_pelajaran_id, tingkat })
  if (curriculum.some((row) => row.mapel_id === mapel_id)) return false
  if (jurusan_id || !isVocational(records, mapel_id)) return true
  const own = curriculum.filter((row) => !row.jurusan_id || row.jurusan_id === kelas.jurusan_id)
  return ![...lessons, ...own].some((one) => isVocational(records, one.mapel_id))
}

/**
 * A class's teachers by subject. An assignment for a major or the whole school counts where the class may have the
 * subject and has no teacher of its own for it.
 */
export function teachersOf(records: Records, kelas: Kelas, semester_id: string) {
  const assigned = (kelas_id: string | null) => records.find('kurikulum/guru-mapel', { kelas_id, semester_id })
  const ofClass = assigned(kelas.id)
  const wider = assigned(null).filter(
    (row) =>
      (!row.jurusan_id || row.jurusan_id === kelas.jurusan_id) &&
      (records.get('academic/mapel', row.mapel_id)?.tingkat ?? kelas.tingkat) === kelas.tingkat &&
      !ofClass.some(({ mapel_id }) => mapel_id === row.mapel_id) &&
      mayHave(records, kelas, row, semester_id),
  )
  const teachers = new Map<string, string[]>()
  for (const row of [...ofClass, ...wider]) {
    const units = records.find('kurikulum/unit-pengajaran', { guru_mapel_id: row.id, is_active: true })
    const ids = [row, ...units].map(({ guru_id }) => text(guru_id))
    teachers.set(text(row.mapel_id), [...new Set([...(teachers.get(text(row.mapel_id)) ?? []), ...ids])])
  }
  return teachers
}

/** Whether a class's report cards list a subject: the year's curriculum may hide it. Then nobody waits for its grades. */
export const isOnCards = (records: Records, { kelas, mapel, semester }: Sheet) =>
  curriculumOf(records, kelas, mapel.id, semester.tahun_pelajaran_id)?.is_active !== false

/** What is assigned, and whatever else has grades, as far as report cards list it. */
export function subjectsOf(records: Records, kelas: Kelas, semester: Semester): Mapel[] {
  const ids = new Set([
    ...(isHistory(semester) ? usualSubjects(kelas) : []),
    ...teachersOf(records, kelas, semester.id).keys(),
    ...records.find('rapor/nilai', { kelas_id: kelas.id, semester_id: semester.id }).map(({ mapel_id }) => mapel_id),
  ])
  const place = ({ id }: Mapel) => usualSubjects(kelas).indexOf(id) + 1 || 999
  return [...ids]
    .flatMap((id) => records.get('academic/mapel', id) ?? [])
    .filter((mapel) => isOnCards(records, { kelas, mapel, semester }))
    .toSorted((a, b) => place(a) - place(b))
}

const keyOf = (siswa_id: string, { kelas, mapel, semester }: Sheet) => ({
  id: `${siswa_id}:${mapel.id}:${semester.id}`,
  siswa_id,
  kelas_id: kelas.id,
  mapel_id: mapel.id,
  semester_id: semester.id,
  tahun_pelajaran_id: semester.tahun_pelajaran_id,
})

/** Whoever changes class within a semester takes its grades along: they are those of the class he began it in. */
function workedOutFor(records: Records, siswa_id: string, { kelas, mapel, semester }: Sheet) {
  const changes = (!isHistory(semester) && records.get('academic/siswa', siswa_id)?.kelas_sebelumnya) || []
  const former = changes.find(({ sampai }) => semesterOn(records, sampai)?.id === semester.id)
  return workedOutGrade(siswa_id, records.get('academic/kelas', former?.kelas_id) ?? kelas, mapel.id, semester)
}

export function gradeOf(records: Records, siswa_id: string, sheet: Sheet): Grade | undefined {
  const key = keyOf(siswa_id, sheet)
  const stored = records.get('rapor/nilai', key.id)
  const workedOut = !stored && workedOutFor(records, siswa_id, sheet)
  return workedOut ? { ...key, ...workedOut } : stored
}

export const finalOf = (records: Records, siswa_id: string, sheet: Sheet) =>
  gradeOf(records, siswa_id, sheet)?.nilai_rapor_final ?? null

/**
 * Lays changes over a pupil's grade. Its scores decide the final value. One that was taken from elsewhere stands until they
 * change, or is given with `isFinalGiven`.
 */
export function saveGrade(
  records: Records,
  siswa_id: string,
  sheet: Sheet,
  changes: Partial<Grade>,
  isFinalGiven?: boolean,
) {
  const blank = { ...mapSlots(() => null), nilai_rapor_final: null, deskripsi_cp: '' }
  const before = { ...blank, ...gradeOf(records, siswa_id, sheet) }
  const grade = { ...before, ...changes, ...keyOf(siswa_id, sheet) }
  const isSame = [...SLOT_KEYS, 'nilai_rapor_final' as const].every((one) => before[one] === grade[one])
  // Formative zeros alone decide nothing: then the value of the scores before them must not stand.
  const scored = { ...grade, nilai_rapor_final: changes.nilai_rapor_final ?? null }
  const saved = (isFinalGiven ?? isSame) ? grade : { ...grade, nilai_rapor_final: computeNilaiRaporFinal(scored) }
  const isBlank = SLOT_KEYS.every((slot) => saved[slot] === null) && saved.nilai_rapor_final === null
  // A sheet that was filled in by mistake and emptied again must not leave its subject on the report cards.
  if (isBlank && !saved.deskripsi_cp && !saved.catatan_remedial && !workedOutFor(records, siswa_id, sheet))
    records.remove('rapor/nilai', saved.id)
  else records.put('rapor/nilai', saved)
  return saved
}

/** The semesters that a pupil has been at the school, the first first, each with its class. */
export function courseOf(records: Records, siswa: Siswa) {
  return records
    .find('academic/semester')
    .map((semester) => ({ semester, place: placeInTime(records, semester) }))
    .toSorted((a, b) => a.place.localeCompare(b.place))
    .flatMap(({ semester, place }) => {
      const seat = registrationIn(records, siswa.id, semester)
      const isEnrolled = seat ? !neverCame(records, siswa, seat) : semester.is_active
      const kelas = isEnrolled && classIn(records, siswa, semester)
      return kelas ? { semester, kelas, tahun: place.slice(0, -2), number: semesterNumber(kelas, semester) } : []
    })
}

/** The class of today, or the last one of somebody who has none any more. */
export const lastClassOf = (records: Records, siswa: Siswa) =>
  records.get('academic/kelas', siswa.kelas_id) ?? courseOf(records, siswa).at(-1)?.kelas

/** Counted from the first grade of the school's level. */
function semesterNumber({ tingkat }: Kelas, semester: Semester) {
  const grade = tingkat ?? 10
  const first = grade >= 10 ? 10 : grade >= 7 ? 7 : 1
  return (grade - first) * 2 + (isGenap(semester) ? 2 : 1)
}

export function meanOf(values: (number | null)[]) {
  const held = values.filter((value) => value !== null)
  return held.length ? Math.round((held.reduce((sum, value) => sum + value, 0) / held.length) * 100) / 100 : null
}
