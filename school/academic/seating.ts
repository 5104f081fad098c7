// Who sat in which class, and who led it. Whatever belongs to a period asks here, since a student's own record knows
// only the class of the running semester.
import { daysOfMonth } from '../../src/core/days.ts'
import { holdersIn } from '../access/people.ts'
import { schoolDays } from '../attendance/schoolDays.ts'
import { text } from '../engine/action.ts'
import { addDays, today } from '../engine/clock.ts'
import type { Doc, Records, Row } from '../engine/store.ts'

type Reader = Pick<Records, 'get' | 'find'>
type Semester = Row<'academic/semester'>
type Student = Row<'academic/siswa'>

const enrolments = 'academic/siswa-akademik'

/** How a registration stands of somebody who has been there to the semester's end. */
export const stayed = ['AKTIF', 'NAIK', 'TINGGAL', 'LULUS']

export const isGenap = ({ nama_semester }: Pick<Semester, 'nama_semester'>) => /genap|2/i.test(nama_semester)

/** By which semesters are sorted: `2026/2027 1`. */
export const placeInTime = (records: Reader, semester: Semester) =>
  `${records.get('academic/tahun-pelajaran', semester.tahun_pelajaran_id)?.tahun ?? ''} ${isGenap(semester) ? 2 : 1}`

/** A student has one registration in a semester. */
export const registrationIn = (records: Reader, siswa_id: string, semester?: Semester) =>
  semester && records.find(enrolments, { siswa_id, semester_id: semester.id })[0]

export function enrol(records: Records, siswa_id: string, kelas_id: string, semester: Semester, status = 'AKTIF') {
  const { id: semester_id, tahun_pelajaran_id } = semester
  const id = registrationIn(records, siswa_id, semester)?.id ?? `${siswa_id}-${semester_id}`
  records.put(enrolments, { id, siswa_id, kelas_id, semester_id, tahun_pelajaran_id, status })
}

/**
 * To which semester a date belongs: the latest that had begun by the calendar, or because somebody put it to work
 * earlier. The running one goes on until another begins.
 */
export function semesterOn(records: Reader, date: string): Semester | undefined {
  const [running] = records.find('academic/semester', { is_active: true })
  const now = running ? placeInTime(records, running) : '9'
  const hadBegun = ({ tanggal_mulai, begun_on }: Semester) =>
    (!!tanggal_mulai && tanggal_mulai.slice(0, 10) <= date) || (!!begun_on && begun_on < date)
  const sofar = records
    .find('academic/semester')
    .filter(hadBegun)
    .map((semester) => ({ semester, place: placeInTime(records, semester) }))
    .filter(({ place }) => place <= now)
    .sort((a, b) => a.place.localeCompare(b.place))
  return sofar.at(-1)?.semester ?? running
}

/** On which day the school went on from a semester to a later one. */
const nextBegun = (records: Reader, semester: Semester) =>
  records
    .find('academic/semester')
    .filter((one) => placeInTime(records, one) > placeInTime(records, semester))
    .flatMap(({ begun_on }) => begun_on ?? [])
    .sort()[0]

/** The last day of a semester that is over; of any other it is today, as everything stands now. */
export function lastDayOf(records: Reader, semester: Semester | undefined) {
  if (!semester || semester.is_active) return today()
  const next = nextBegun(records, semester)
  const ends = [text(semester.tanggal_selesai).slice(0, 10), next ? addDays(next, -1) : '']
  return [today(), ...ends.filter(Boolean)].sort()[0]!
}

/**
 * To which semester a month belongs, as far as it has passed: that of most of its school days. Another may have been put
 * to work since in the holidays.
 */
export function semesterOfMonth(records: Reader, month: string) {
  const past = daysOfMonth(month).filter((date) => date <= today())
  const taught = past.filter(schoolDays(records))
  return semesterOn(records, taught[taught.length >> 1] ?? past.at(-1) ?? today())
}

/** A semester that is over, or still to come, has lists of its own. The register is that of the running one. */
const hasLists = (records: Reader, { id, is_active }: Semester) =>
  !is_active && records.find(enrolments, { semester_id: id }).length > 0

const byName = new Intl.Collator('id')

/** Who sat in a class in a semester, by name. Those who left before its end are not among them; graduates are. */
export function studentsIn(records: Reader, kelas_id: string, semester: Semester): Student[] {
  const listed = records
    .find(enrolments, { kelas_id, semester_id: semester.id })
    .filter(({ status }) => stayed.includes(status))
    .flatMap(({ siswa_id }) => records.get('academic/siswa', siswa_id) ?? [])
  const present = () => records.find('academic/siswa', { kelas_id, status: 'AKTIF' })
  const students = semester.is_active
    ? [...present(), ...listed.filter(({ status }) => status !== 'AKTIF')]
    : listed.length || hasLists(records, semester)
      ? listed
      : present()
  return students.sort((a, b) => byName.compare(a.nama_siswa, b.nama_siswa))
}

/** In which class a student sat on a date who has changed it since, within the semester. */
function classBefore(records: Reader, { kelas_sebelumnya = [] }: Student, date: string) {
  const former = kelas_sebelumnya.find(({ sampai }) => date < sampai)
  const isSameTerm = former && semesterOn(records, former.sampai)?.id === semesterOn(records, date)?.id
  return isSameTerm ? former.kelas_id : undefined
}

/** Whether somebody who has come back was not at the school on a date. */
export const wasAway = ({ pernah_keluar = [] }: Student, date: string) =>
  pernah_keluar.some(({ dari, sampai }) => dari < date && date < sampai)

/** Whether somebody was received after a semester's end, in the holidays: he has sat in none of its classes. */
export function cameAfter({ tanggal_selesai }: Semester, { tanggal_masuk }: Student) {
  const end = text(tanggal_selesai).slice(0, 10)
  return !!end && text(tanggal_masuk).slice(0, 10) > end
}

/** A class that was closed within the semester keeps its timetable and teachers, but nobody teaches it any more. */
export const isStillTaught = (records: Reader) => (lesson: Doc) =>
  !records.get('academic/semester', text(lesson.semester_id))?.is_active ||
  records.get('academic/kelas', text(lesson.kelas_id))?.is_active !== false

/** Whether a seat was kept for somebody who had left before the semester began, and so was never in it. */
export function neverCame(records: Reader, siswa: Student, seat: Row<typeof enrolments>) {
  const first = text(records.get('academic/semester', seat.semester_id)?.tanggal_mulai)
  const hasLeft = !!siswa.tanggal_keluar && siswa.tanggal_keluar < first
  return !stayed.includes(seat.status) && (hasLeft || wasAway(siswa, first))
}

/** Who sat in a class on a date, for the record of a day. */
export function studentsOn(records: Reader, kelas_id: string, date: string) {
  const semester = date < today() ? semesterOn(records, date) : undefined
  if (!semester) return records.find('academic/siswa', { kelas_id, status: 'AKTIF' })
  const later = studentsIn(records, kelas_id, semester)
  const hasMoved = (siswa: Student) => siswa.kelas_sebelumnya && classBefore(records, siswa, date) === kelas_id
  // Some have come back since.
  const hasLeft = ({ id, tanggal_keluar, pernah_keluar = [] }: Student) =>
    [tanggal_keluar, ...pernah_keluar.map(({ dari }) => dari)].some((day) => date <= text(day)) &&
    registrationIn(records, id, semester)?.kelas_id === kelas_id
  const left = records
    .find('academic/siswa')
    .filter((siswa) => (hasMoved(siswa) || hasLeft(siswa)) && !later.includes(siswa))
  return [...later, ...left].filter(
    (siswa) =>
      (classBefore(records, siswa, date) ?? kelas_id) === kelas_id &&
      !wasAway(siswa, date) &&
      (!siswa.tanggal_keluar || date <= siswa.tanggal_keluar),
  )
}

/** Whether a student was there to the end of a semester. */
export function stayedIn(records: Reader, { id, status }: Student, semester: Semester) {
  if (status === 'AKTIF' && semester.is_active) return true
  const listed = registrationIn(records, id, semester)
  return listed ? stayed.includes(listed.status) : status === 'AKTIF' && !hasLists(records, semester)
}

/** In which class a student sat in a semester, or until he left in it. */
export function classIn(records: Reader, siswa: Student, semester: Semester) {
  const { id, kelas_id, status, tanggal_keluar } = siswa
  if (status === 'AKTIF' && semester.is_active) return records.get('academic/kelas', kelas_id)
  const listed = registrationIn(records, id, semester)
  if (listed) return records.get('academic/kelas', listed.kelas_id)
  const wasElsewhere = status === 'AKTIF_PPDB' || text(tanggal_keluar) < text(semester.tanggal_mulai)
  return (status !== 'AKTIF' && wasElsewhere) || hasLists(records, semester)
    ? undefined
    : records.get('academic/kelas', kelas_id)
}

/** In which class a student sat at the end of a school year, or sits in the active one. */
export function classInYear(records: Reader, siswa: Student, tahun_pelajaran_id?: string | null) {
  const terms = records.find('academic/semester', { tahun_pelajaran_id })
  const last =
    terms.find(({ is_active }) => is_active) ??
    terms
      .toSorted((a, b) => Number(isGenap(b)) - Number(isGenap(a)))
      .find((one) => registrationIn(records, siswa.id, one))
  return last ? classIn(records, siswa, last) : records.get('academic/kelas', siswa.kelas_id)
}

/** In which class a student sat on a date: for the record of a day. */
export function classOn(records: Reader, siswa: Student | undefined, date: string) {
  const before = siswa && classBefore(records, siswa, date)
  if (before) return records.get('academic/kelas', before)
  const semester = siswa && semesterOn(records, date)
  return (semester && classIn(records, siswa, semester)) ?? records.get('academic/kelas', siswa?.kelas_id)
}

/** Who leads a class, or led it in the school year that is named: on a day of that year, if it matters which. */
export function homeroomIn(records: Reader, kelas_id: unknown, tahun_pelajaran_id?: string | null, day?: string) {
  const [post] = kelas_id ? records.find('academic/struktur-organisasi', { kelas_id, kode: 'WALIKELAS' }) : []
  const [holder] = post ? holdersIn(records, post.id, tahun_pelajaran_id) : []
  const hadBegun = ({ start_date }: Doc) => !day || text(start_date).slice(0, 10) <= day
  // Nobody may have followed yet whoever led it until then.
  const isSettled = holder ? hadBegun(holder) : !day || day >= today()
  const ofYear = { struktur_id: post?.id, tahun_pelajaran_id: holder?.tahun_pelajaran_id ?? tahun_pelajaran_id }
  const [before] =
    post && !isSettled
      ? records
          .find('academic/struktur-anggota', ofYear)
          // Without a last day it is somebody who had left before the year began.
          .filter((one) => one.end_date && hadBegun(one))
          .sort((a, b) => text(b.end_date).localeCompare(text(a.end_date)))
      : []
  return records.get('academic/guru', (before ?? holder)?.guru_id)
}

/** Who signs a class's papers of a semester: whoever takes over in January has no part in those of the first half. */
export const homeroomInSemester = (records: Reader, kelas_id: unknown, semester: Semester | undefined) =>
  homeroomIn(records, kelas_id, semester?.tahun_pelajaran_id, lastDayOf(records, semester))
