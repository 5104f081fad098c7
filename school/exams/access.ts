// Who may do what with exams, and what all their families look up.
import { activeSemester } from '../academic/periods.ts'
import { classIn, studentsIn } from '../academic/seating.ts'
import { educators, may, own, staff, where, withRight, type Viewer } from '../engine/access.ts'
import type { Call } from '../engine/action.ts'
import type { Records, Row } from '../engine/store.ts'
import { gradingRight, subjectsOf, teachersOf } from '../grades/book.ts'
import { isReligion, isTakenBy } from '../grades/religions.ts'

export type Reader = Pick<Records, 'get' | 'find'>
export type Bank = Row<'cbt/bank-soal'>
export type Jadwal = Row<'cbt/jadwal'>
export type Peserta = Row<'cbt/peserta'>

export const committee = 'cbt.exam.manage'
/** Reads every bank and session, and changes none. */
export const overseers = 'cbt.exam.view'

const contribution = (bank: object, { user }: Viewer) =>
  (bank as Bank).kontributor?.find(({ guru_id }) => guru_id === user.guru_id)

/** Whoever may enter no grades writes no questions and holds no tests, either. */
export const authors = [committee, ...withRight(gradingRight, educators)]

// Rules for a bank's row.
export const bankOwners = [committee, ...withRight(gradingRight, own.teacher())]
export const bankWriters = [
  ...bankOwners,
  ...withRight(
    gradingRight,
    where(staff, (bank, viewer) => !!contribution(bank, viewer)?.can_edit_soal),
  ),
]
export const bankReaders = [committee, own.teacher(), where(staff, (bank, viewer) => !!contribution(bank, viewer))]

export function supervisorsOf({ setting_keamanan: settings, pengawas_guru_id }: Jadwal) {
  const ids = [settings.pengawas_1_id || pengawas_guru_id, settings.pengawas_2_id, settings.proktor_id]
  return [...new Set(ids.filter((id): id is string => !!id))]
}

/** Whether a session is a teacher's own: made by them, or sat with a bank that they have a part in. */
export function isTeacherOf(records: Reader, jadwal: Jadwal, guruId: unknown) {
  const { created_by_guru_id, guru_mapel_id } = jadwal.setting_keamanan
  const bank = records.get('cbt/bank-soal', jadwal.bank_soal_id)
  const contributors = bank?.kontributor?.map(({ guru_id }) => guru_id) ?? []
  return !!guruId && [created_by_guru_id, guru_mapel_id, bank?.guru_id, ...contributors].includes(guruId as string)
}

// Rules for a session's row.
const itsTeachers = where(staff, (jadwal, { records, user }) => isTeacherOf(records, jadwal as Jadwal, user.guru_id))
export const sessionOwners = [committee, ...withRight(gradingRight, itsTeachers)]
export const sessionStaff = [
  ...sessionOwners,
  where(staff, (jadwal, { user }) => supervisorsOf(jadwal as Jadwal).includes(user.guru_id as string)),
]

export const sessionReaders = [...sessionStaff, itsTeachers, overseers]

/**
 * The classes that sat a closed session and are theirs: they took them over, or a colleague's paper was sat. Or it has a
 * student by now who sat it in another class.
 */
export function ownClassesIn(records: Records, jadwal: Jadwal, guruId: unknown) {
  if (jadwal.status !== 'COMPLETED') return []
  const mapel_id = records.get('cbt/bank-soal', jadwal.bank_soal_id)?.mapel_id
  const semester = semesterOf(records, jadwal)
  const moved = records
    .find('cbt/peserta', { jadwal_ujian_id: jadwal.id })
    .flatMap(({ siswa_id }) => records.get('academic/siswa', siswa_id) ?? [])
    .flatMap((siswa) => (siswa.kelas_sebelumnya?.length && classIn(records, siswa, semester)?.id) || [])
  return [...new Set([...jadwal.target_kelas_ids, ...moved])].filter((id) => {
    const kelas = records.get('academic/kelas', id)
    return (
      kelas &&
      teachersOf(records, kelas, semester.id)
        .get(mapel_id!)
        ?.includes(guruId as string)
    )
  })
}

/** They see their own students' scores, and bring them into the grade book. */
export const classTeachers = withRight(
  gradingRight,
  where(educators, (jadwal, { records, user }) => !!ownClassesIn(records, jadwal as Jadwal, user.guru_id).length),
)

export const isCommittee = (viewer: Viewer) => may(committee, viewer)

/** Every client reads all its exam data again: never for an answer. */
export const announceChange = ({ announce }: Pick<Call, 'announce'>) => announce('cbt_state_update')

export const activeEvent = (records: Reader) => records.find('cbt/event', { is_active: true })[0]

/** A bank that is used again has left the event that it was written for: its fixed token is known by now. */
export function eventIdOf(records: Reader, jadwal: Jadwal) {
  const { setting_keamanan, bank_soal_id } = jadwal
  if (setting_keamanan.event_id) return setting_keamanan.event_id
  const event = records.get('cbt/event', records.get('cbt/bank-soal', bank_soal_id)?.event_id)
  const semester = semesterOf(records, jadwal)
  const isSecond = (name?: string | null) => /GENAP|\b2\b/i.test(name ?? '')
  const isOfItsTime =
    event?.tahun_pelajaran_id === semester?.tahun_pelajaran_id &&
    (!event?.semester || isSecond(event.semester) === isSecond(semester?.nama_semester))
  return event && isOfItsTime ? event.id : null
}

export const isFollowUp = ({ setting_keamanan, nama_sesi }: Jadwal) =>
  !!setting_keamanan.is_remedial || /remedial|susulan/i.test(nama_sesi)

export const questionsOf = (records: Reader, bank_soal_id: string) =>
  records.find('cbt/soal', { bank_soal_id }).sort((a, b) => a.nomor_urut - b.nomor_urut)

export const subjectOf = (records: Reader, { bank_soal_id }: Jadwal) =>
  records.get('academic/mapel', records.get('cbt/bank-soal', bank_soal_id)?.mapel_id)?.nama_mapel ?? ''

/** Whoever has moved up since sat it with the old class. */
export const semesterOf = (records: Reader, { semester_id }: Jadwal) =>
  records.get('academic/semester', semester_id) ?? activeSemester(records)!

/** Tells who of a class sits a session. Where it has several faiths, each sits its own paper. */
export function isSatBy(records: Records, jadwal: Jadwal, kelas_id: string): (siswa: Row<'academic/siswa'>) => boolean {
  const everybody = () => true
  const kelas = records.get('academic/kelas', kelas_id)
  const mapel = records.get('academic/mapel', records.get('cbt/bank-soal', jadwal.bank_soal_id)?.mapel_id)
  if (!kelas || !mapel || !isReligion(mapel)) return everybody
  const semester = semesterOf(records, jadwal)
  const isTaker = isTakenBy(records, { kelas, mapel, semester })
  if (studentsIn(records, kelas_id, semester).some(isTaker)) return isTaker
  // Nobody here has this faith: it is for those at most who are taught no other.
  const others = subjectsOf(records, kelas, semester)
    .filter(isReligion)
    .map((one) => isTakenBy(records, { kelas, mapel: one, semester }))
  return (siswa) => !others.some((isTakenHere) => isTakenHere(siswa))
}

/** The students that a session names, else those of its classes. */
export function admittedTo(records: Records, jadwal: Jadwal) {
  const named = jadwal.setting_keamanan.target_siswa_ids
  const semester = semesterOf(records, jadwal)
  return named?.length
    ? named.flatMap((id) => records.get('academic/siswa', id) ?? [])
    : jadwal.target_kelas_ids.flatMap((kelas_id) =>
        studentsIn(records, kelas_id, semester).filter(isSatBy(records, jadwal, kelas_id)),
      )
}

/** Paged in the form that the exam lists have. Without a limit they come whole. */
export function itemsOf<T>({ query }: Pick<Call, 'query'>, rows: T[], show: (row: T) => unknown) {
  const limit = Number(query.limit) || rows.length
  const page = Number(query.page) || 1
  return { data: { items: rows.slice((page - 1) * limit, page * limit).map(show), total: rows.length, page } }
}
