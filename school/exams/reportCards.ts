// Exam scores on their way into the grade book.
import type { RaporSlot } from '../../src/exams/records.ts'
import type { Records } from '../engine/store.ts'
import { gradeOf, saveGrade, sheetIn } from '../grades/book.ts'
import type { Jadwal, Peserta } from './access.ts'

/** Fills empty slots and raises values; a zero is never written. Returns how many grades changed. */
export function transferScores(records: Records, jadwal: Jadwal, sittings: Peserta[], slot: RaporSlot, isWhole = true) {
  const mapel_id = records.get('cbt/bank-soal', jadwal.bank_soal_id)?.mapel_id
  let count = 0
  for (const { siswa_id, status, nilai_akhir } of sittings) {
    const kelas_id = records.get('academic/siswa', siswa_id)?.kelas_id
    if (status !== 'FINISHED' || !kelas_id) continue
    const sheet = sheetIn(records, { kelas_id, mapel_id, semester_id: jadwal.semester_id })
    const score = Number((nilai_akhir ?? 0).toFixed(isWhole ? 0 : 2))
    if (score <= (gradeOf(records, siswa_id, sheet)?.[slot] ?? 0)) continue
    saveGrade(records, siswa_id, sheet, { [slot]: score })
    count++
  }
  return count
}
