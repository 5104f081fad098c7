/*
 * Pairs pasted rows with stored students and says for each pair whether the data agree. Four
 * finders run one after the other over all rows still open, from equal numbers down to similar
 * names, and each hit takes both the row and the student out of the search. What is left on either
 * side becomes a result of its own. The results are then sorted by urgency and counted, and
 * numbers that occur twice in either list are gathered for a warning.
 */
import { cleanIdCell, cleanTextCell, nameMatchKey, normalizeNameForCompare, stripLeadingZeros } from './cells'
import type { ParsedSiswaRow } from './paste'

/** What the matcher reads of a student. */
type ComparedSiswa = { id: string; nama_siswa: string; nis?: string | null; nisn?: string | null }

/**
 * The first three say that the values differ. The leading-zero flags refine a number's difference
 * and are set along with it, while `caseOnlyNama` is set only when `nama` is not.
 */
export type SiswaRowDiffs = Record<
  'nisn' | 'nis' | 'nama' | 'leadingZeroNisn' | 'leadingZeroNis' | 'caseOnlyNama',
  boolean
>

/** In the order in which results are listed: what needs attention first. */
const statuses = ['BEDA_DATA', 'HANYA_DI_EXCEL', 'HANYA_DI_SISTEM', 'COCOK'] as const
export type CompareStatus = (typeof statuses)[number]

export type SiswaCompareResult<Student = ComparedSiswa> = {
  /**
   * Built from the row's index or the student's id, not from the row number, to identify the
   * result in lists.
   */
  key: string
  status: CompareStatus
  excelRow?: ParsedSiswaRow
  siswa?: Student
  diffs: SiswaRowDiffs
  matchMethod?: 'NISN' | 'NIS' | 'NAMA' | 'SIMILARITY'
  note?: string
}

export type SiswaCompareSummary = ReturnType<typeof summarise>

/**
 * One wrong letter passes from six letters up: 5/6 is 0.83, but 4/5 is 0.80 and fails.
 */
const LEAST_SIMILARITY = 0.82

/**
 * Counts the insertions, deletions and replacements that turn `a` into `b`. A single row stands
 * for the whole table: before round `i`, `row[j]` is the distance between the first `i - 1`
 * letters of `a` and the first `j` of `b`.
 */
function editDistance(a: string, b: string) {
  const row = Array.from({ length: b.length + 1 }, (_, i) => i)
  for (let i = 1; i <= a.length; i += 1) {
    let diagonal = row[0]!
    row[0] = i
    for (let j = 1; j <= b.length; j += 1) {
      const replaced = diagonal + (a[i - 1] === b[j - 1] ? 0 : 1)
      // The old `row[j]` must be saved before it is overwritten: it is the value above for this
      // cell and the diagonal one for the next.
      diagonal = row[j]!
      row[j] = Math.min(replaced, diagonal + 1, row[j - 1]! + 1)
    }
  }
  return row[b.length]!
}

/** From 0 to 1. */
function similarity(a: string, b: string) {
  const length = Math.max(a.length, b.length)
  return length ? (length - editDistance(a, b)) / length : 1
}

/**
 * `0051` and `51` are the same, but two blanks are not, or students without a number would match
 * each other.
 */
const isSameNumber = (one?: string | null, other?: string | null) =>
  !!cleanIdCell(one) && stripLeadingZeros(cleanIdCell(one)) === stripLeadingZeros(cleanIdCell(other))

type Found<Student> = { siswa: Student; note?: string } | undefined
type Finder = <Student extends ComparedSiswa>(row: ParsedSiswaRow, free: Student[]) => Found<Student>

const byEqual =
  (clean: (text?: string | null) => string, pasted: 'nisn' | 'nis' | 'nama', stored: keyof ComparedSiswa): Finder =>
  (row, free) => {
    const wanted = clean(row[pasted])
    // A blank cell finds nobody; otherwise it would match the first student whose field is blank
    // too.
    const siswa = wanted ? free.find((one) => clean(one[stored]) === wanted) : undefined
    return siswa && { siswa }
  }

/** Which of two namesakes has the pasted number, only the user knows. Without a number it makes no difference. */
const isUnclear = (row: ParsedSiswaRow, free: ComparedSiswa[]) =>
  !!(cleanIdCell(row.nis) || cleanIdCell(row.nisn)) &&
  !!nameMatchKey(row.nama) &&
  free.filter(({ nama_siswa }) => nameMatchKey(nama_siswa) === nameMatchKey(row.nama)).length > 1

/**
 * Namesakes already claimed by number have left `free` by now, so a name shared by two may have
 * become clear. Case is ignored here whatever the user chose; that option affects the differences
 * alone.
 */
const byName: Finder = (row, free) =>
  isUnclear(row, free) ? undefined : byEqual(normalizeNameForCompare, 'nama', 'nama_siswa')(row, free)

function bySimilarity<Student extends ComparedSiswa>(row: ParsedSiswaRow, free: Student[]): Found<Student> {
  const key = nameMatchKey(row.nama)
  const isOneOfTwo = isUnclear(row, free)
  let best: { siswa: Student; score: number } | undefined
  for (const siswa of free) {
    // A number that agrees but for its zeros ends the search at once, even if an earlier student
    // had a similar name.
    if (isSameNumber(row.nisn, siswa.nisn)) return { siswa, note: 'Angka NISN sama (beda nol di depan)' }
    if (isSameNumber(row.nis, siswa.nis)) return { siswa, note: 'Angka NIS sama (beda nol di depan)' }
    const score = key && !isOneOfTwo ? similarity(key, nameMatchKey(siswa.nama_siswa)) : 0
    // `ahmad fauzi` and `ahmad fauzy` differ in 1 of 11 letters and score 0.91. On a tie the
    // earlier student stays.
    if (score >= LEAST_SIMILARITY && score > (best?.score ?? 0)) best = { siswa, score }
  }
  return best && { siswa: best.siswa, note: `Kemiripan nama ${Math.round(best.score * 100)}%` }
}

/** The surest sign first: a weaker one must not take a student whom a later row names exactly. */
const passes: [SiswaCompareResult['matchMethod'], Finder][] = [
  ['NISN', byEqual(cleanIdCell, 'nisn', 'nisn')],
  ['NIS', byEqual(cleanIdCell, 'nis', 'nis')],
  ['NAMA', byName],
  ['SIMILARITY', bySimilarity],
]

/**
 * Numbers are compared with their zeros, so `0051` against `51` sets both `nisn` and
 * `leadingZeroNisn`. A missing value equals a blank or a lone dash, but a blank against a stored
 * number is a difference.
 */
function diffsOf(row: ParsedSiswaRow, siswa: ComparedSiswa, ignoreCase: boolean): SiswaRowDiffs {
  const nisn = cleanIdCell(row.nisn) !== cleanIdCell(siswa.nisn)
  const nis = cleanIdCell(row.nis) !== cleanIdCell(siswa.nis)
  const nama = normalizeNameForCompare(row.nama, ignoreCase) !== normalizeNameForCompare(siswa.nama_siswa, ignoreCase)
  return {
    nisn,
    nis,
    nama,
    leadingZeroNisn: nisn && isSameNumber(row.nisn, siswa.nisn),
    leadingZeroNis: nis && isSameNumber(row.nis, siswa.nis),
    caseOnlyNama: !nama && cleanTextCell(row.nama) !== cleanTextCell(siswa.nama_siswa),
  }
}

const noDiffs: SiswaRowDiffs = {
  nisn: false,
  nis: false,
  nama: false,
  leadingZeroNisn: false,
  leadingZeroNis: false,
  caseOnlyNama: false,
}

/**
 * Within a status, rows follow the sheet; students without a row are sorted by name under
 * Indonesian rules.
 */
const inOrder = (a: SiswaCompareResult, b: SiswaCompareResult) =>
  statuses.indexOf(a.status) - statuses.indexOf(b.status) ||
  (a.excelRow && b.excelRow
    ? a.excelRow.rowNumber - b.excelRow.rowNumber
    : (a.siswa?.nama_siswa ?? '').localeCompare(b.siswa?.nama_siswa ?? '', 'id'))

/** Pairs each pasted row with at most one student, and each student with at most one row. */
export function matchExcelRowsToSiswa<Student extends ComparedSiswa>(
  rows: ParsedSiswaRow[],
  students: Student[],
  { ignoreCaseNama = true } = {},
) {
  const results: SiswaCompareResult<Student>[] = []
  // Keyed by index, so identical rows stay apart. A Map allows the current entry to be deleted
  // during the loop.
  const open = new Map(rows.entries())
  let free = students
  for (const [matchMethod, find] of passes) {
    for (const [index, excelRow] of open) {
      const found = find(excelRow, free)
      if (!found) continue
      open.delete(index)
      // Filtering makes a new array, which leaves the caller's `students` whole for the summary.
      free = free.filter((siswa) => siswa !== found.siswa)
      const diffs = diffsOf(excelRow, found.siswa, ignoreCaseNama)
      const status = diffs.nisn || diffs.nis || diffs.nama ? 'BEDA_DATA' : 'COCOK'
      results.push({ key: `pair-${index}-${found.siswa.id}`, status, excelRow, diffs, matchMethod, ...found })
    }
  }
  for (const [index, excelRow] of open) {
    // Judged by the students still free at the end, so the advice about namesakes appears only
    // while more than one could be meant.
    const note = isUnclear(excelRow, free)
      ? 'Beberapa siswa kelas ini bernama sama. Perbaiki NIS atau NISN pada Excel, atau ubah datanya langsung'
      : 'Tidak ditemukan di kelas terpilih pada sistem'
    results.push({ key: `excel-only-${index}`, status: 'HANYA_DI_EXCEL', excelRow, diffs: noDiffs, note })
  }
  for (const siswa of free) {
    const note = 'Terdaftar di sistem kelas ini, namun tidak ada di data Excel'
    results.push({ key: `db-only-${siswa.id}`, status: 'HANYA_DI_SISTEM', siswa, diffs: noDiffs, note })
  }
  return { results: results.sort(inOrder), summary: summarise(results, rows, students) }
}

/** Each number that stands more than once, in the order of its first place. */
function duplicates(holders: Pick<ComparedSiswa, 'nis' | 'nisn'>[], field: 'nis' | 'nisn') {
  // Blanks are dropped first, or they would count as a repeated number. From 5, 7, 5 comes 5
  // alone; `051` and `51` count as different.
  const numbers = holders.map((holder) => cleanIdCell(holder[field])).filter(Boolean)
  return [...new Set(numbers)].filter((number) => numbers.indexOf(number) !== numbers.lastIndexOf(number))
}

function summarise(results: SiswaCompareResult[], rows: ParsedSiswaRow[], students: ComparedSiswa[]) {
  const count = (wanted: CompareStatus) => results.filter(({ status }) => status === wanted).length
  return {
    totalExcel: rows.length,
    totalSistem: students.length,
    cocok: count('COCOK'),
    bedaData: count('BEDA_DATA'),
    hanyaDiExcel: count('HANYA_DI_EXCEL'),
    hanyaDiSistem: count('HANYA_DI_SISTEM'),
    duplicateExcelNisn: duplicates(rows, 'nisn'),
    duplicateExcelNis: duplicates(rows, 'nis'),
    duplicateSistemNisn: duplicates(students, 'nisn'),
    duplicateSistemNis: duplicates(students, 'nis'),
  }
}
