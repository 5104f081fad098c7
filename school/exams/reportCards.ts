// Exam scores on their way into the grade book.
import type { RaporSlot } from '../../src/exams/records.ts'
import { may, type Viewer } from '../engine/access.ts'
import type { Call } from '../engine/action.ts'
import type { Records } from '../engine/store.ts'
import { about, gradeOf, kelasOf, saveGrade, semesterIn, sheetIn } from '../grades/book.ts'
import { writers } from '../grades/sheets.ts'
import type { Jadwal, Peserta } from './access.ts'

export type Announcing = Pick<Call, 'records' | 'announce'>

/** The grade sheet that a student's score belongs to. Who is in no class has none. */
function sheetFor(records: Records, { bank_soal_id, semester_id }: Jadwal, siswa_id: string) {
  const [siswa, semester] = [records.get('academic/siswa', siswa_id), semesterIn(records, { semester_id })]
  const kelas_id = siswa && kelasOf(records, siswa, semester)?.id
  const mapel_id = records.get('cbt/bank-soal', bank_soal_id)?.mapel_id
  return kelas_id ? sheetIn(records, { kelas_id, mapel_id, semester_id }) : undefined
}

/** Whether somebody may write these students' scores of a session into the grade book. */
export const mayGrade = (viewer: Viewer, jadwal: Jadwal) => (siswa_id: string) => {
  const sheet = sheetFor(viewer.records, jadwal, siswa_id)
  return !sheet || may(writers, viewer, about(sheet))
}

/** What a student has from other exams that are over and write into the same slot by themselves. */
function givenElsewhere(records: Records, jadwal: Jadwal, siswa_id: string, slot: RaporSlot) {
  const subjectOf = ({ bank_soal_id }: Jadwal) => records.get('cbt/bank-soal', bank_soal_id)?.mapel_id
  return records.find('cbt/peserta', { siswa_id, status: 'FINISHED' }).flatMap(({ jadwal_ujian_id, nilai_akhir }) => {
    const other = records.get('cbt/jadwal', jadwal_ujian_id)
    if (!other || other.id === jadwal.id || other.status !== 'COMPLETED') return []
    const { auto_transfer_rapor, target_rapor_slot } = other.setting_keamanan
    const isSameSlot = auto_transfer_rapor && target_rapor_slot === slot && other.semester_id === jadwal.semester_id
    return isSameSlot && subjectOf(other) === subjectOf(jadwal) ? (nilai_akhir ?? 0) : []
  })
}

export type FormerScores = Map<string, number | null | undefined>
type Options = { isWhole?: boolean; former?: FormerScores }

/**
 * Fills empty slots and raises values; a zero is never written. Only what a sheet still has from this exam's `former`
 * scores may become less, but not less than another exam gave. Returns how many grades changed.
 */
export function transferScores(
  call: Announcing,
  jadwal: Jadwal,
  sittings: Peserta[],
  slot: RaporSlot,
  { isWhole = true, former }: Options = {},
) {
  const { records } = call
  const written = (score?: number | null) => Number((score ?? 0).toFixed(isWhole ? 0 : 2))
  let count = 0
  for (const { siswa_id, status, nilai_akhir } of sittings) {
    const sheet = status === 'FINISHED' && sheetFor(records, jadwal, siswa_id)
    if (!sheet) continue
    const current = gradeOf(records, siswa_id, sheet)?.[slot] ?? 0
    const isFromHere = former?.has(siswa_id) && written(former.get(siswa_id)) === current
    const others = isFromHere ? givenElsewhere(records, jadwal, siswa_id, slot) : []
    const score = written(Math.max(nilai_akhir ?? 0, ...others))
    if (score === current || (score < current && !isFromHere)) continue
    saveGrade(records, siswa_id, sheet, { [slot]: score || null })
    count++
  }
  // Whoever has the sheet open sees them arrive.
  if (count) call.announce('nilai_update')
  return count
}
