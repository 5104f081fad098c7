// What the timetable's cells and its package dialog offer for a grade.
import { bankMatchesJurusan, getRowJurusan, isKejuruanMapel, type TeachingRow } from '@/exams/bank-duties/rules'
import { getRowTingkatNumber, inferBankTingkat, isForAllTingkat, parseTingkatNumber } from '@/exams/exam-kinds/rules'
import type { BankSoal, RoomMapping } from '@/exams/rules'

import { placeholderOf, readPlaceholder } from './cells'

export type MatrixSubjectOption = {
  id: string
  namaMapel: string
  soalCount: number
  bankCount: number
  label: string
}
/**
 * `isAutoDraft` marks a placeholder: its `id` then comes from `placeholderOf` and is no bank's.
 */
export type MatrixBankOption = Omit<MatrixSubjectOption, 'bankCount'> & {
  mapelId: string
  isAutoDraft: boolean
  jurusan: string
  judul?: string
  kodeMapel?: string | null
}
export type Department = { id: string; kode: string; nama: string; rombelNames: string[] }

const isCounselling = (name: string) => /bimbingan|konseling|bk/i.test(name)

const rowName = (row: TeachingRow) => row.Mapel?.nama_mapel || 'Mata Pelajaran'
const bankName = (bank: BankSoal) => bank.Mapel?.nama_mapel || bank.judul || 'Mata Pelajaran'
/** Papers tell their subject's group. Assignments lack it, or name it otherwise. */
const groupOf = (mapel: TeachingRow['Mapel']) => mapel?.kelompok_mapel || mapel?.kelompok
/**
 * Rows without a subject drop out here, which the `mapel_id!` further down relies on.
 */
const examined = (rows: TeachingRow[]) => rows.filter((row) => row.mapel_id && !isCounselling(rowName(row)))

/**
 * Without a grade of its own, a row takes the one in its class's name: XII TKJ 1 gives 12.
 */
const gradeOfRow = (row: TeachingRow) =>
  getRowTingkatNumber(row) ?? parseTingkatNumber(/\b(XII|XI|X|1[012])\b/i.exec(row.Kelas?.nama_kelas ?? '')?.[0])

/**
 * A bank whose grade cannot be told belongs to none here, unless it is for all.
 */
const isOfGrade = (bank: BankSoal, grade: number) => isForAllTingkat(bank) || inferBankTingkat(bank) === grade

/**
 * A subject with questions gives 0 and one without gives 1, so 0 - 1 puts the ready one first.
 * Names decide only between equals.
 */
const readyFirst = (a: { soalCount: number; namaMapel: string }, b: typeof a) =>
  Number(!a.soalCount) - Number(!b.soalCount) || a.namaMapel.localeCompare(b.namaMapel)

/** Vocational subjects are placed through packages, where the grade has any: elsewhere, group B is that of arts and sports. */
export function subjectOptionsOf(
  grade: number,
  assignments: TeachingRow[],
  banks: BankSoal[],
  hasPackages = true,
): MatrixSubjectOption[] {
  // A subject's name can also bring a row in, whatever its class: DDPK for grade 10, KK or MPP
  // above it.
  const byName = grade < 10 ? undefined : grade === 10 ? /DDPK|DASAR/i : /^(KK|MPP) /i
  const own = banks.filter((bank) => bank.mapel_id && isOfGrade(bank, grade))
  const rows = examined(assignments).filter((row) => gradeOfRow(row) === grade || byName?.test(rowName(row)))
  const majorsIn = (some: TeachingRow[]) => new Set(some.flatMap((row) => getRowJurusan(row).jurusanId ?? [])).size
  // With four majors, a subject taught in two is for few (2 * 2 <= 4), one taught in three is not
  // (6 > 4). A subject known only from a bank counts 0 and is for few as well.
  const majorCount = majorsIn(rows)
  /** The vocational group also holds what all majors learn, such as informatics: the whole grade sits that at once. */
  const isForFewMajors = (id: string) => majorsIn(rows.filter(({ mapel_id }) => mapel_id === id)) * 2 <= majorCount
  // Banks come last so that their group replaces the assignment's. For the names below it is the
  // other way round.
  const groups = new Map([...rows, ...own].map(({ mapel_id, Mapel }) => [mapel_id, groupOf(Mapel)]))
  const subjects = new Map([
    ...own.map((bank) => [bank.mapel_id, bankName(bank)] as const),
    ...rows.map((row) => [row.mapel_id!, rowName(row)] as const),
  ])
  /** An elective may be that of one major alone, too. */
  const isOfMajors = (id: string, name: string) =>
    isKejuruanMapel(name) ||
    (isForFewMajors(id) && (isKejuruanMapel(name, groups.get(id)) || /PILIHAN|PEMINATAN/i.test(groups.get(id) ?? '')))
  return [...subjects]
    .filter(([id, name]) => !hasPackages || !isOfMajors(id, name))
    .map(([id, name]) => {
      const papers = own.filter(({ mapel_id }) => mapel_id === id)
      const soalCount = papers.reduce((sum, bank) => sum + bank.jumlah_soal, 0)
      // Two papers of 20 and 15 questions read (35 Soal - 2 Bank), a single one of 20 reads (20
      // Soal). Papers without questions count as not handed in.
      const note = soalCount ? (papers.length > 1 ? ` - ${papers.length} Bank` : '') : ' - Belum Disetor'
      return {
        id,
        namaMapel: name,
        soalCount,
        bankCount: papers.length,
        label: `${name} (${soalCount} Soal${note})`,
      }
    })
    .sort(readyFirst)
}

/**
 * The first entry that matches wins, so their order matters. `\b` keeps short words from matching
 * inside longer ones, as AK in PRAKTIK.
 */
const majorWords = Object.entries({
  AKL: /AKL|AKUNTANSI|\bAK\b/i,
  KUL: /KUL|BOGA/i,
  PHT: /PHT|HOTEL|\bHTL\b/i,
  TAV: /TAV|AUDIO VIDEO/i,
  TOI: /TOI|OTOMASI/i,
  TKJ: /TKJ|TJKT|JARINGAN/i,
  TKR: /TKR|KENDARAAN|OTOMOTIF/i,
  TSM: /TSM|SEPEDA MOTOR|\bMOTOR\b/i,
  TP: /TM|TP|PEMESINAN|\bMESIN\b/i,
})

/**
 * Tries the row's major, then its class's, then a code in the class's name, and last the words in
 * the subject's name. A general subject may end without any.
 */
const majorOf = (row: TeachingRow) =>
  row.Jurusan?.kode ||
  row.Jurusan?.singkatan ||
  row.Kelas?.Jurusan?.kode ||
  /\b(AKL|AK|TKJ|TKR|TSM|TP|TM|KUL|PHT|HTL|TOI|TAV|TE|TO)\b/i.exec(row.Kelas?.nama_kelas ?? '')?.[0].toUpperCase() ||
  majorWords.find(([, words]) => words.test(rowName(row)))?.[0] ||
  ''

function gradesOf(row: TeachingRow) {
  const grade = gradeOfRow(row)
  if (grade) return [grade]
  // Only reached when the row does not tell its grade. KK Akuntansi gives 11 and 12, while a name
  // with DASAR in it gives 10 even if it starts with KK.
  return !/DDPK|DASAR|FASE E/i.test(rowName(row)) && /KONSENTRASI|FASE F|^(KK|MPP) /i.test(rowName(row))
    ? [11, 12]
    : [10]
}

/** What was chosen, or the bank that has been written for it since. */
export function currentChoice(id: string, options: MatrixBankOption[]) {
  // An id that is still on offer stays as it is. Once a fitting bank exists, `bankOptionsOf` no
  // longer adds the placeholder, and the subject and major in it lead to that bank.
  const { mapelId, major } = (!options.some((option) => option.id === id) && readPlaceholder(id)) || {}
  const written = options.filter((option) => option.mapelId === mapelId && !option.isAutoDraft)
  return written.find(({ jurusan }) => bankMatchesJurusan({ jurusan }, undefined, major))?.id ?? id
}

/** Whether what a package holds for a major is a bank by now. */
export const isWritten = (id: string, options: MatrixBankOption[]) =>
  options.some((option) => option.id === currentChoice(id, options) && !option.isAutoDraft)

const labelOf = (name: string, major: string, note: string) => `${name}${major && ` [${major}]`} (${note})`

/** The grade's banks, and a placeholder for each subject and major that has none yet. */
export function bankOptionsOf(grade: number, assignments: TeachingRow[], banks: BankSoal[]) {
  const options = banks
    .filter((bank) => isOfGrade(bank, grade))
    .map((bank): MatrixBankOption => {
      const [namaMapel, jurusan, soalCount] = [bankName(bank), bank.jurusan ?? '', bank.jumlah_soal]
      return {
        id: bank.id,
        mapelId: bank.mapel_id,
        namaMapel,
        soalCount,
        jurusan,
        isAutoDraft: false,
        judul: bank.judul,
        kodeMapel: bank.Mapel?.kode_mapel,
        label: labelOf(namaMapel, jurusan, soalCount ? `${soalCount} Soal` : '0 Soal - Draft'),
      }
    })
  for (const row of examined(assignments).filter((one) => gradesOf(one).includes(grade))) {
    const [mapelId, code, namaMapel] = [row.mapel_id!, majorOf(row), rowName(row)]
    const id = placeholderOf(mapelId, code)
    // AK and AKL count as one major, since either may contain the other. Where one side names no
    // major, a written bank still fits but a placeholder does not, so a general placeholder does
    // not keep out that of TKJ.
    const fits = ({ jurusan, isAutoDraft }: MatrixBankOption) => {
      const [wanted, offered] = [code.toUpperCase(), jurusan.toUpperCase()]
      return wanted && offered ? wanted.includes(offered) || offered.includes(wanted) : !isAutoDraft
    }
    // The list grows within the loop, so a second class of the same major finds the first one's
    // placeholder and adds none.
    if (options.some((option) => option.id === id || (option.mapelId === mapelId && fits(option)))) continue
    options.push({
      id,
      mapelId,
      namaMapel,
      soalCount: 0,
      isAutoDraft: true,
      jurusan: code,
      kodeMapel: row.Mapel?.kode_mapel,
      label: labelOf(namaMapel, code, '0 Soal - Belum Dibuat Guru'),
    })
  }
  // `options` is a new array, so sorting in place leaves the caller's banks in their order.
  return options.sort(readyFirst)
}

/** Whether a grade has papers that it does not sit as a whole. Not every vocational subject is told by its name. */
export const needsPackage = (subjects: MatrixSubjectOption[], banks: MatrixBankOption[]) =>
  banks.some((bank) => bank.isAutoDraft || !subjects.some(({ id }) => id === bank.mapelId))

export function departmentsOf(rooms: RoomMapping[]) {
  const departments = new Map<string, Department>()
  for (const { jurusan_id, kode_jurusan: kode = '', nama_jurusan: nama = '', nama_kelas } of rooms) {
    // Packages look up a class by the same id or code. A room with neither is in no department.
    const id = jurusan_id || kode
    if (id)
      departments.set(id, { id, kode, nama, rombelNames: [...(departments.get(id)?.rombelNames ?? []), nama_kelas] })
  }
  return [...departments.values()]
}
