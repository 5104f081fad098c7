/*
 * Compares grades pasted from a spreadsheet with the sheet held by the system, and applies the
 * rows the user chose. Each pasted row is matched to at most one student, by number, then by name,
 * then by likeness, and all matches are made before any row is judged, because a doubt may come
 * from another row. The comparison yields one list for display with a preset tick on each row,
 * plus counts. Merging takes the ticked rows later and returns a new sheet; neither step changes
 * its input.
 */
import { scoreOf, SLOT_KEYS, type NilaiRapor, type SumatifSlot } from '@/grades/rules'
import { cleanIdCell, nameMatchKey, normalizeNameForCompare, stripLeadingZeros } from '@/students/compare/rules'

import type { PastedGradeRow } from './pastedSheet'
import type { EntryMode } from './sheetRows'

export type ComparedField = SumatifSlot | 'deskripsi_cp' | 'nilai' | 'deskripsi'
export type GradeCompareStatus = 'COCOK' | 'NILAI_BERUBAH' | 'HANYA_DI_EXCEL' | 'BELUM_DINILAI'

export type GradeCompareRow = {
  key: string
  status: GradeCompareStatus
  excelRow?: PastedGradeRow
  systemStudent?: NilaiRapor
  diffs: Partial<Record<ComparedField, boolean>>
  matchMethod?: 'NIS' | 'NAMA' | 'SIMILARITY'
  note?: string
  /**
   * The preset tick. A row without a student, or with a doubt about its match, starts unticked.
   */
  selectedToApply: boolean
}

/** 1 for equal texts, 0 for texts that share nothing. */
export function gradeNameSimilarity(a: string, b: string) {
  // Also covers two empty texts, which would otherwise divide 0 by 0.
  if (a === b) return 1
  // Counts the fewest letters to insert, delete or replace, keeping one row of the table at a
  // time. Each entry is the distance from the part of a read so far to the first letters of b.
  let distances = Array.from({ length: b.length + 1 }, (_, place) => place)
  for (let i = 0; i < a.length; i++) {
    const next = [i + 1]
    for (let j = 0; j < b.length; j++) {
      // The three choices are inserting, deleting, and replacing, where replacing is free if the
      // letters agree.
      next.push(Math.min(next[j]! + 1, distances[j + 1]! + 1, distances[j]! + Number(a[i] !== b[j])))
    }
    distances = next
  }
  // One wrong letter in six gives 1 - 1/6, about 0.83; one in four gives 0.75.
  return 1 - distances[b.length]! / Math.max(a.length, b.length)
}

type Match = { student?: NilaiRapor; method?: GradeCompareRow['matchMethod']; isAmbiguous?: boolean }

/** A number or name that fits two students fits neither. */
function matchOf({ nis, nama }: PastedGradeRow, sheet: NilaiRapor[], ignoreCase: boolean): Match {
  // A blank or a dash in the pasted cell finds nobody, instead of finding every student whose
  // field is blank too.
  const same = (field: 'nis' | 'nama', pasted: string, keyOf: (text: string) => string) =>
    pasted && pasted !== '—' ? sheet.filter((row) => keyOf(row[field]) === keyOf(pasted)) : []
  function similar() {
    const likeness = sheet.map((row) => gradeNameSimilarity(nameMatchKey(nama), nameMatchKey(row.nama)))
    // The floor of 0.82 means that a best likeness of 0.79 equals nobody's and finds none. Equal
    // best scores return several students, which the loop below treats as ambiguous.
    const best = Math.max(0.82, ...likeness)
    // Another number is another student, however alike the names.
    return nama.length >= 4 && !nis ? sheet.filter((_, place) => likeness[place] === best) : []
  }
  // Ordered from strict to loose, and each is a function so that a later way runs only when the
  // earlier ones did not decide.
  const ways = [
    ['NIS', () => same('nis', nis, cleanIdCell)],
    ['NIS', () => same('nis', nis, (text) => stripLeadingZeros(cleanIdCell(text)))],
    ['NAMA', () => same('nama', nama, (text) => normalizeNameForCompare(text, ignoreCase))],
    ['NAMA', () => same('nama', nama, nameMatchKey)],
    ['SIMILARITY', similar],
  ] as const
  for (const [method, find] of ways) {
    const [student, other] = find()
    // A shared name ends the search, as looser ways could only find more. A number shared by two
    // students does not: the name may still tell them apart.
    if (other && method !== 'NIS') return { isAmbiguous: true }
    if (student && !other) return { student, method }
  }
  return {}
}

const comparedFields: Record<EntryMode, ComparedField[]> = {
  sumatif: [...SLOT_KEYS, 'deskripsi_cp'],
  kategori: ['nilai', 'deskripsi'],
}

/** What a pasted row says. A blank cell says nothing. */
const filledIn = (row: PastedGradeRow, mode: EntryMode) =>
  comparedFields[mode].flatMap((field) => {
    const value = row[field] ?? ''
    // Only an empty text is dropped, so a pasted score of 0 counts as filled in.
    return value === '' ? [] : [[field, value] as const]
  })

export function compareGradeSheetRows(
  pasted: PastedGradeRow[],
  sheet: NilaiRapor[],
  mode: EntryMode = 'sumatif',
  { ignoreCaseNama = true } = {},
) {
  const matches = pasted.map((row) => matchOf(row, sheet, ignoreCaseNama))

  /** What speaks against a match: then it is for the user to tick. */
  function doubtOf({ student, method }: Match, name: string) {
    if (method === 'NIS') {
      // A name that merely differs from the student's is no doubt, as it may be misspelt. It
      // becomes one when it is exactly the name of another student in the sheet.
      const isOthers = name !== nameMatchKey(student?.nama) && sheet.some(({ nama }) => nameMatchKey(nama) === name)
      return isOthers ? 'NIS ini milik siswa lain daripada namanya. Periksa sebelum mencentang.' : undefined
    }
    // A whole grade's list may hold a namesake from another class.
    const rivals = matches.filter(
      (one) => one.student === student && (one.method !== 'SIMILARITY' || method === 'SIMILARITY'),
    )
    // The count includes the row itself, so 1 means no rival. If one row fits a student by name
    // and another by likeness, the first counts 1 and stays ticked, while the second counts 2 and
    // is left to the user.
    return rivals.length > 1 ? 'Siswa ini cocok dengan lebih dari satu baris. Centang baris miliknya.' : undefined
  }

  const fromExcel = pasted.map((excelRow, place): GradeCompareRow => {
    const { student, method, isAmbiguous } = matches[place]!
    if (!student) {
      const note = isAmbiguous
        ? 'Nama ini cocok dengan lebih dari satu siswa. Sertakan NIS.'
        : 'Siswa tidak ditemukan dalam daftar rombel aktif kelas ini'
      const key = `excel-orphan-${excelRow.rowNumber}`
      return { key, status: 'HANYA_DI_EXCEL', excelRow, diffs: {}, note, selectedToApply: false }
    }
    // Only filled cells are compared, so a row without grades is COCOK. Numbers are held against
    // scoreOf of the stored value, texts against its trimmed text. A pasted 85 over a stored 80
    // makes the row NILAI_BERUBAH.
    const diffs = filledIn(excelRow, mode).map(([field, value]) => {
      const held = typeof value === 'number' ? scoreOf(student[field]) : String(student[field] ?? '').trim()
      return [field, value !== held] as const
    })
    const doubt = doubtOf(matches[place]!, nameMatchKey(excelRow.nama))
    // For a match by likeness the note always says so, even when there is also a doubt; the tick
    // still follows the doubt alone.
    return {
      key: `excel-${excelRow.rowNumber}-${student.siswa_id}`,
      status: diffs.some(([, differs]) => differs) ? 'NILAI_BERUBAH' : 'COCOK',
      excelRow,
      systemStudent: student,
      diffs: Object.fromEntries(diffs),
      matchMethod: method,
      note: method === 'SIMILARITY' ? 'Nama dicocokkan berdasarkan kemiripan bunyi/kata' : doubt,
      selectedToApply: !doubt,
    }
  })
  // Compared by identity, which works because matches hold the sheet's own row objects. Students
  // with an ambiguous name were assigned to no row and are listed here too.
  const unmatched = sheet
    .filter((row) => !matches.some(({ student }) => student === row))
    .map((systemStudent): GradeCompareRow => ({
      key: `sys-unmatched-${systemStudent.siswa_id}`,
      status: 'BELUM_DINILAI',
      systemStudent,
      diffs: {},
      note: 'Tidak ditemukan dalam data Excel yang ditempel (belum dinilai)',
      selectedToApply: false,
    }))

  const count = (wanted: GradeCompareStatus) => fromExcel.filter(({ status }) => status === wanted).length
  const numbers = pasted.map(({ nis }) => nis).filter(Boolean)
  // The number ready to apply counts every matched row, including those left unticked. A repeated
  // NIS is listed once: for 1, 2, 1, 1 the third and fourth places qualify, and the set reduces
  // them to a single 1.
  const summary = {
    totalExcel: pasted.length,
    totalSistem: sheet.length,
    siapTerapkan: count('COCOK') + count('NILAI_BERUBAH'),
    nilaiBerubah: count('NILAI_BERUBAH'),
    hanyaDiExcel: count('HANYA_DI_EXCEL'),
    belumDinilai: unmatched.length,
    duplicateExcelNis: [...new Set(numbers.filter((nis, place) => numbers.indexOf(nis) < place))],
  }
  return { rows: [...fromExcel, ...unmatched], summary }
}

/** The sheet with what the chosen rows say. Of two rows for one student the later holds. */
export function mergeComparedGrades(sheet: NilaiRapor[], chosen: GradeCompareRow[], mode: EntryMode) {
  // Rows without a student or without a filled cell are dropped, so they do not raise the count.
  // The preset tick is not looked at; the caller has already chosen.
  const applied = chosen.flatMap(({ systemStudent, excelRow }) => {
    const filled = excelRow ? filledIn(excelRow, mode) : []
    return systemStudent && filled.length ? [[systemStudent.siswa_id, Object.fromEntries(filled)] as const] : []
  })
  // A later patch replaces an earlier one whole. If the first row gave a score and the second only
  // a description, the score is not applied, though both rows are counted.
  const patches = new Map(applied)
  return { count: applied.length, rows: sheet.map((row): NilaiRapor => ({ ...row, ...patches.get(row.siswa_id) })) }
}
