// Who else teaches a subject in the same grade.
import { getRowTingkatNumber, inferBankTingkat, parseTingkatNumber } from '@/exams/exam-kinds/rules'
import type { BankSoal } from '@/exams/rules'

import {
  getRowJurusan,
  isCollaborativeBank,
  kelasMatchesJurusanTargets,
  splitMajors,
  type TeachingRow,
} from './matching'

/**
 * An empty `guru_id` falls through to the id of the nested teacher record, so rows of either shape
 * can be compared.
 */
const teacherIdOf = (row: TeachingRow) => row.guru_id || row.Guru?.id

/** The rows of each teacher who has a name, with the names of their classes. */
function byTeacher(rows: TeachingRow[]) {
  // A Map keeps the order of insertion, so teachers come out in the order of their first rows.
  // `first` stays that earliest row, while later rows add just the class names not yet held.
  const teachers = new Map<string, { id: string; name: string; first: TeachingRow; kelasNames: string[] }>()
  for (const row of rows) {
    const [id, name, kelas] = [teacherIdOf(row), row.Guru?.nama_guru, row.Kelas?.nama_kelas]
    // A row without an id or a name is dropped before it can open an entry.
    if (!id || !name) continue
    const teacher = teachers.get(id) ?? { id, name, first: row, kelasNames: [] }
    if (kelas && !teacher.kelasNames.includes(kelas)) teacher.kelasNames.push(kelas)
    teachers.set(id, teacher)
  }
  return [...teachers.values()]
}

type Parallel = {
  mapelId: string
  tingkatNum?: number | null
  targetJurusanTokens?: string[]
  currentGuruId?: string | null
  guruMapelList: TeachingRow[]
}

/**
 * Filters the rows by subject, grade and major, then folds them into one entry per teacher. The
 * current teacher is left out, and `matchedJurusanKelas` is a copy, so changing it leaves
 * `kelasNames` alone.
 */
export function findParallelMgmpTeachers({
  mapelId,
  tingkatNum,
  targetJurusanTokens: tokens = [],
  currentGuruId,
  guruMapelList,
}: Parallel) {
  // Tokens must come in capitals: they are compared as given with 'SEMUA', 'UMUM' and the
  // upper-cased id and code of the row.
  const isForAll = !tokens.length || tokens.includes('SEMUA') || tokens.includes('UMUM')
  const rows = guruMapelList.filter((row) => {
    const grade = getRowTingkatNumber(row)
    if (row.mapel_id !== mapelId || teacherIdOf(row) === currentGuruId) return false
    // A row whose grade cannot be told is dropped here, and the `!` on the grade below relies on
    // that.
    if (!grade || (tingkatNum && grade !== tingkatNum)) return false
    const { jurusanId, jurusanKode } = getRowJurusan(row)
    return isForAll || tokens.some((token) => token === jurusanId?.toUpperCase() || token === jurusanKode)
  })
  return byTeacher(rows).map(({ id, name, first, kelasNames }) => {
    return { id, name, tingkatNum: getRowTingkatNumber(first)!, kelasNames, matchedJurusanKelas: [...kelasNames] }
  })
}

type SharedWithTeacher = { id: string; nama: string; isSelf: boolean; kelasNames: string[] }

/** With whom the bank of a duty is shared, without its owner. */
export function getSharedWithTeachers(
  duty: { mapelId: string; tingkat: number },
  bank: BankSoal | undefined,
  guruId: string | undefined,
  guruMapelList: TeachingRow[],
): SharedWithTeacher[] {
  if (!bank || !isCollaborativeBank(bank)) return []
  // The grade inferred from the bank goes before that of the duty.
  const grade = inferBankTingkat(bank) ?? duty.tingkat
  const contributors = bank.Kontributor ?? []
  const rows = guruMapelList.filter((row) => {
    const id = teacherIdOf(row)
    if (![duty.mapelId, bank.mapel_id].includes(row.mapel_id ?? '') || id === bank.guru_id) return false
    // Once a bank names contributors, no other teacher of the subject is listed.
    if (contributors.length && !contributors.some(({ guru_id }) => guru_id === id)) return false
    // The class name is read just where the row itself gives no grade: 'XI TKJ 1' hands 'XI' to
    // the parser. A row that yields no grade either way is kept.
    const taught =
      getRowTingkatNumber(row) ?? parseTingkatNumber(/\b(XII|XI|X|1[0-2])\b/i.exec(row.Kelas?.nama_kelas ?? '')?.[0])
    return (!taught || taught === grade) && kelasMatchesJurusanTargets(row, splitMajors(bank.jurusan))
  })
  const teaching = byTeacher(rows)
  const listed = contributors
    .filter(({ guru_id }) => guru_id !== bank.guru_id)
    .map(({ guru_id, Guru }) => ({ id: guru_id, name: Guru?.nama_guru || 'Rekan Guru', kelasNames: [] }))
  // If no timetable or assignment row survives, the bank's own contributors are listed instead,
  // without class names.
  return (teaching.length ? teaching : listed).map(({ id, name, kelasNames }) => ({
    id,
    nama: name,
    isSelf: id === guruId,
    kelasNames,
  }))
}
