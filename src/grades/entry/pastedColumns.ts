// What the columns of a block from a spreadsheet are: by its heading where it has one, else by what stands in them.
import { formativeMean } from '@/grades/rules'
import { nameMatchKey } from '@/students/compare/rules'

import { isLongNumber, isNumberCell, kindOf, numberKey, parseGradeCell, type Kind } from './pastedCells'
import type { EntryMode } from './sheetRows'

export type GradeColumnType =
  | ('NO' | 'NISN' | 'NIS' | 'NAMA')
  | ('SUMATIF_1' | 'SUMATIF_2' | 'SUMATIF_3' | 'SUMATIF_4' | 'RATA2' | 'SUMATIF_AKHIR' | 'NILAI_RAPOR')
  | ('DESKRIPSI_CP' | 'NILAI' | 'DESKRIPSI' | 'UNKNOWN')

export type Column = {
  index: number
  label: string
  type: GradeColumnType
  /** Its heading says nothing to this sheet, so it goes by its place. */
  isAssumed?: boolean
}

/** A sheet with columns of its own takes any number of scores. */
export type Layout = EntryMode | 'own'

export type Person = { nis?: string | null; nama?: string | null }

const plain = (cell: string) =>
  cell
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, ' ')
    .trim()

/** Whole words, which digits may follow: "UH1" is a heading, the "uh" in "Muhammad" is none. */
const words = (list: string) => new RegExp(`\\b(${list})\\d*\\b`)
const slot = (number: number, pillar: string) =>
  new RegExp(
    `\\b((sumatif|sum|[npsu]h|(ulangan|ujian|penilaian|nilai|sumatif) harian|tp|tugas|nilai|bab|s?lm|(lingkup )?materi) ?${number}|(${pillar})\\d*)\\b|^(s ?)?${number}$`,
  )

type Rule = [GradeColumnType, RegExp]

const identityRules: Rule[] = [
  ['NO', /^(no|nomor|num)( urut| absen)?$/],
  ['NISN', words('nisn')],
  ['NIS', /^nis\b|\bnis$|\b(induk|nipd)\b/],
  ['NAMA', words('nama|name|siswa|murid|peserta')],
]

const derivedRules: Rule[] = [
  ['RATA2', words('rata|rataan|avg|rerata|predikat')],
  ['NILAI_RAPOR', /\b(raport?|final|nilai akhir)\d*\b|^n[ar]$/],
]

const gradeRules: Record<Layout, Rule[]> = {
  // The cadet programme grades its four pillars in the four slots.
  sumatif: [
    ['SUMATIF_1', slot(1, 'samapta|kesamaptaan|jasmani|fisik')],
    ['SUMATIF_2', slot(2, 'pbb|baris')],
    ['SUMATIF_3', slot(3, 'disiplin|kedisiplinan')],
    ['SUMATIF_4', slot(4, 'mental|karakter|spiritual')],
    derivedRules[0]!,
    ['SUMATIF_AKHIR', /\b(sum(atif)? akhir|[ap]?sa[st]|pas|uas|pat|(ujian|penilaian) akhir)\d*\b|^sa$/],
    derivedRules[1]!,
    ['DESKRIPSI_CP', words('cp|capaian|kompetensi|deskripsi|catatan')],
  ],
  kategori: [
    ['NILAI', words('nilai|skor|angka|point')],
    ['DESKRIPSI', words('deskripsi|catatan|keterangan|cp|capaian|kompetensi')],
  ],
  own: derivedRules,
}

export const detectGradeColumnType = (header: string, layout: Layout = 'sumatif'): GradeColumnType =>
  [...identityRules, ...gradeRules[layout]].find(([, rule]) => rule.test(plain(header)))?.[0] ?? 'UNKNOWN'

/** Stands beside the scores in some class lists, and in the results of an examination. */
const noScore =
  /^(kkm|kktp|jumlah|jml|total|kelas|rombel|jk|l p|jenis kelamin|ket|keterangan|huruf|paraf|benar|salah|kosong|status|rank(ing)?|peringkat)\b/
/** Scores that have no column of their own, and groups of them. */
const otherScore = /^(sum(atif)?|formatif|tugas|nilai|skor|akhir|(lingkup )?materi|[ap]?[ps]ts|uts|kuis)\b/

/** What a column of competence texts is called. */
const isTextTitle =
  /^(cp|(catatan |deskripsi )?capaian( kompetensi)?( \(cp\))?|deskripsi( rapor| cp)?|catatan|keterangan)$/i

/** Who it is. */
export const identity = new Set<GradeColumnType>(['NO', 'NIS', 'NISN', 'NAMA'])

type Known = {
  layout?: Layout
  /** Those of this sheet. */
  students?: Person[]
  /** Whether each line names its student, also a single one. */
  hasNames?: boolean
  /** Whether this sheet has a column of that name. */
  isOwnName?: (heading: string) => boolean
}

/**
 * The heading of a block, and how many lines it takes with what stands above it. Groups of columns name those below:
 * "Sumatif" over "1", "2" and "3" makes them "Sumatif 1" and so on. `first` is the first line that names a student.
 */
export function headingOf(lines: string[][], { layout, students = [], isOwnName = () => false }: Known = {}) {
  const typeOf = (cell: string) => detectGradeColumnType(cell, layout)
  const known = new Set(students.flatMap(({ nis, nama }) => [numberKey(nis), nameMatchKey(nama)]).filter(Boolean))
  const names = (cell = '') => cell.length > 2 && (known.has(numberKey(cell)) || known.has(nameMatchKey(cell)))
  const isStudent = (cells: string[]) => cells.some(names)
  const filledIn = (cells: string[]) => cells.filter(Boolean)
  /** "1", "2" and "3" count the tests: as scores nobody has them. */
  const isWorded = (cells: string[]) =>
    cells.filter(isNumberCell).every((cell, place) => cell === String(place + 1)) && !isFact(cells)
  /** `KKM : 75` */
  const isFact = (cells: string[]) => cells.some((cell) => cell.startsWith(':'))
  const isTitle = (cell: string) =>
    !!cell &&
    !isNumberCell(cell) &&
    // A competence text is longer.
    cell.split(' ').length < 6 &&
    (typeOf(cell) !== 'UNKNOWN' || noScore.test(plain(cell)) || otherScore.test(plain(cell)) || isOwnName(cell))
  /** A competence text may well hold such words. So what stands over texts is a title only if it says nothing else. */
  const isOverText = (place: number, index: number) =>
    kindOf(lines.slice(place + 1).map((cells) => cells[index] ?? '')) === 'text'
  function titlesIn(cells: string[], place: number) {
    const titles = cells.flatMap((cell, index) => {
      const isCertain = identity.has(typeOf(cell)) || isTextTitle.test(cell) || !isOverText(place, index)
      return isTitle(cell) && isCertain ? typeOf(cell) : []
    })
    // Below the last line nothing tells a title from a text.
    if (titles.length < 2 && place === lines.length - 1) return 0
    const isPerson = titles.some((type) => identity.has(type))
    const isOverStudents = cells.some((cell, index) => identity.has(typeOf(cell)) && names(lines[first]?.[index]))
    const isHeading = isOverStudents || (titles.length > 1 && isPerson) || titles.length * 2 >= filledIn(cells).length
    // Over students, "1" and "3" are tests, too.
    return isHeading && (isWorded(cells) || (isOverStudents && !isFact(cells))) ? titles.length : 0
  }

  const first = lines.findIndex(isStudent)
  const counts = lines.slice(0, first < 0 ? 15 : Math.min(first, 15)).map(titlesIn)
  const most = Math.max(0, ...counts)
  if (!most) return { heading: [], height: 0, first }
  const at = counts.lastIndexOf(most)
  const people = lines[at]!.flatMap((cell, index) => (identity.has(typeOf(cell)) ? index : []))

  /** Whoever has neither number nor name is no student. */
  const isBelow = (cells: string[]) =>
    !isStudent(cells) &&
    (people.length ? people.every((index) => !cells[index]) : isCount(cells) || !!titlesIn(cells, height))
  const isCount = (cells: string[]) => cells.includes('1') && isWorded(cells)
  /** A title stands over the first column, a group over its tests. */
  const isGroup = (cells: string[] = []) =>
    !cells.some(isNumberCell) &&
    isWorded(cells) &&
    (people.length ? cells.findIndex(Boolean) > Math.max(...people) : filledIn(cells).length > 1)
  let height = at + 1
  while (lines[height] && isBelow(lines[height]!)) height += 1
  const heading = lines
    .slice(at > 0 && isGroup(lines[at - 1]) ? at - 1 : at, height)
    .reduce((groups, cells) => joined(groups, cells, typeOf))
  return { heading, height, first }
}

function joined(groups: string[], cells: string[], typeOf: (cell: string) => GradeColumnType) {
  let group = ''
  return Array.from({ length: Math.max(groups.length, cells.length) }, (_, index) => {
    const cell = cells[index] ?? ''
    // What stands over numbers and names is a title.
    group = identity.has(typeOf(cell)) ? '' : groups[index] || group
    if (!cell) return groups[index] ?? ''
    if (!group || (typeOf(cell) !== 'UNKNOWN' && !isNumberCell(cell))) return cell
    return isNumberCell(cell) ? `${group} ${cell}` : `${group}: ${cell}`
  })
}

/** The columns in which most of this sheet's students stand with their number and name. -1 for none. */
function studentColumns(rows: string[][], students: Person[] = [], heading: string[] = []) {
  const width = Math.max(0, ...rows.map(({ length }) => length))
  function placeOf(keys: string[], keyOf: (cell?: string) => string) {
    const known = new Set(keys.filter(Boolean))
    const keysIn = (index: number) => rows.map((cells) => keyOf(cells[index])).filter((key) => known.has(key))
    const counts = Array.from({ length: width }, (_, index) => new Set(keysIn(index)).size)
    const most = Math.max(0, ...counts)
    const found = counts.flatMap((count, index) => (most && count === most ? index : []))
    // A neighbour or a group's leader may stand before each of them.
    return found.find((index) => identity.has(detectGradeColumnType(heading[index] ?? ''))) ?? found[0] ?? -1
  }
  // No score is above 100.
  const numbers = students.map(({ nis }) => numberKey(nis)).filter((key) => !(Number(key) <= 100))
  const names = students.map(({ nama }) => nameMatchKey(nama))
  return { nis: placeOf(numbers, numberKey), nama: placeOf(names, nameMatchKey) }
}

/** Where number and name stand: those of this sheet's students, or what looks like another class's. -1 for none. */
function peopleIn(rows: string[][], kinds: Kind[], { students, hasNames }: Known) {
  const { nis, nama } = studentColumns(rows, students)
  const start = Number(rows[0]?.[0] || Number.NaN)
  const counted = rows.filter(([first], place) => Number(first || Number.NaN) === start + place).length
  // The class's own mean may stand below.
  const isCounted = rows.length > 1 ? counted > 1 && counted >= rows.length - 1 : start < 3
  const score = kinds.findIndex((kind, index) => kind === 'score' && index > nis && !(isCounted && !index))
  // Nobody may have a score yet.
  const end = score < 0 && (hasNames || start === 1) ? kinds.length : score
  const isNumbers = (index: number) => rows.length > 1 && rows.every((cells) => isLongNumber.test(cells[index] ?? ''))
  // A word may stand for a score, but not another one in each line.
  const isNames = (index: number) =>
    rows.length > 1
      ? new Set(rows.map((cells) => cells[index])).size * 2 > rows.length
      : hasNames || / /.test(rows[0]![index]!)
  const isSheetsOwn = (index: number) => rows.length === 1 && index === 2 && kinds.length > 5
  const find = (isIt: (index: number) => boolean) => kinds.findIndex((_, index) => isIt(index))
  return {
    nis: nis < 0 ? find((index) => index < score && isNumbers(index)) : nis,
    nama:
      nama < 0
        ? find(
            (index) =>
              kinds[index] === 'text' && index !== nis && ((index < end && isNames(index)) || isSheetsOwn(index)),
          )
        : nama,
    isCounted: rows.length > 2 && counted === rows.length && start === 1,
  }
}

/** What a column of letters behind the scores is called. */
export const PREDICATE = 'predikat'

const slots: GradeColumnType[] = ['SUMATIF_1', 'SUMATIF_2', 'SUMATIF_3', 'SUMATIF_4']
const guessedLabels: Partial<Record<GradeColumnType, string>> = {
  NO: 'No',
  NIS: 'NIS',
  NAMA: 'Nama Siswa',
  SUMATIF_1: 'Sumatif 1',
  SUMATIF_2: 'Sumatif 2',
  SUMATIF_3: 'Sumatif 3',
  SUMATIF_4: 'Sumatif 4',
  RATA2: 'rata-rata',
  SUMATIF_AKHIR: 'Sumatif Akhir',
  NILAI_RAPOR: 'nilai rapor',
  DESKRIPSI_CP: 'Capaian Kompetensi',
  NILAI: 'Nilai',
  DESKRIPSI: 'Deskripsi Rapor',
}

/** Without a heading: first who it is, then the scores in the sheet's order, then the text. */
function guessedColumns(rows: string[][], known: Known): Column[] {
  const { layout = 'sumatif' } = known
  const width = Math.max(0, ...rows.map(({ length }) => length))
  const columns = Array.from({ length: width }, (_, index) => rows.map((cells) => cells[index] ?? ''))
  const kinds = columns.map(kindOf)
  const { nis, nama, isCounted } = peopleIn(rows, kinds, known)
  const behind = Math.max(nis, nama, isCounted ? 0 : -1) + 1
  const firstScore = kinds.findIndex((kind, index) => index >= behind && kind === 'score')
  const lastScore = kinds.lastIndexOf('score')
  /** A word among the scores of a few stands for one that is missing, and keeps its place. */
  const isBeside = (index: number) =>
    !['score', 'blank'].includes(kinds[index]!) &&
    (index > lastScore || (rows.length > 1 && columns[index]!.filter(Boolean).length * 2 > rows.length))
  /** A single student's company. One word may stand for a missing score, as "sakit". */
  const isName = (index: number) => rows.length === 1 && / /.test(columns[index]![0]!)
  // The sex, the NISN and the class stand between the name and the scores.
  const personal = kinds.findLastIndex(
    (kind, index) => index >= behind && index < firstScore && (kind === 'person' || isBeside(index) || isName(index)),
  )
  const from = behind ? Math.max(behind, personal + 1) : 0
  const scores = kinds.flatMap((_, index) => (index >= from && !isBeside(index) ? index : []))
  const text = kinds.findIndex(
    (kind, index) =>
      kind === 'text' &&
      index > Math.max(lastScore, from) &&
      (lastScore >= 0 || (rows.length > 1 && (behind > 0 || layout === 'kategori'))),
  )
  const order = layout === 'sumatif' ? orderOf(rows, scores, lastScore) : (['NILAI'] as const)

  function typeOf(index: number): GradeColumnType {
    if (index === nis) return 'NIS'
    if (index === nama) return 'NAMA'
    if (index === 0 && behind > 0 && columns[0]!.every((cell) => /^\d{0,3}$/.test(cell))) return 'NO'
    if (index === text && layout !== 'own') return layout === 'sumatif' ? 'DESKRIPSI_CP' : 'DESKRIPSI'
    const place = scores.indexOf(index)
    return (place >= 0 && (layout === 'own' ? 'NILAI' : order[place])) || 'UNKNOWN'
  }
  return kinds.map((kind, index) => {
    const type = typeOf(index)
    const isPredicate = kind === 'letter' && type === 'UNKNOWN' && index > firstScore
    const label = layout === 'own' && type === 'NILAI' ? undefined : guessedLabels[type]
    return { index, type, label: label ?? (isPredicate ? PREDICATE : `Kolom ${index + 1}`) }
  })
}

/**
 * Whoever copies only the scores copies their mean, too, and the report value. More than these may be anything, as a mid-term
 * examination: it is left out.
 */
function orderOf(rows: string[][], scores: number[], lastScore: number): GradeColumnType[] {
  const count = scores.filter((index) => index <= lastScore).length
  const read = rows.map((cells) => scores.map((index) => parseGradeCell(cells[index])))
  const meanOf = ([sumatif_1, sumatif_2, sumatif_3, sumatif_4]: (number | null)[]) =>
    formativeMean({ sumatif_1, sumatif_2, sumatif_3, sumatif_4 })
  function isMean(place: number) {
    const graded = read.flatMap((values) => {
      const [before, next = null] = [values.slice(0, place), values[place]]
      const mean = meanOf(before)
      const isTelling = new Set(before.filter((score) => score !== null)).size > 1
      return mean === null ? [] : { isIt: next !== null && next > mean - 0.5 && next <= mean + 0.5, isTelling }
    })
    const found = graded.filter(({ isIt }) => isIt)
    const telling = found.filter(({ isTelling }) => isTelling).length
    // A third may be like the first two by chance, in a few lines. Some means have not followed a correction.
    if (telling > (place < 4 ? 5 : 0)) return found.length * 3 >= graded.length * 2
    // Where all scores are alike, the fifth may well be a final summative.
    return place === 4 && count > 5 && found.length > 0 && found.length === graded.length
  }
  // Seven scores are the whole sheet's, also where no mean has followed a correction.
  const mean = [2, 3, 4].find((place) => place < count && isMean(place)) ?? (count === 7 ? 4 : undefined)
  const before: GradeColumnType[] = mean ? [...slots.slice(0, mean), 'RATA2'] : slots

  /** However a school weighs them, the report value lies between the mean and the final summative. */
  const reports = read.flatMap((values) => {
    const [formative, final, report] = [meanOf(values.slice(0, mean ?? 4)), ...values.slice(before.length)]
    if (formative === null || typeof final !== 'number' || typeof report !== 'number') return []
    return report > Math.min(formative, final) - 1 && report < Math.max(formative, final) + 1
  })
  const isSheetsOwn = count < before.length + 3 && reports.filter(Boolean).length * 3 >= reports.length * 2
  return isSheetsOwn ? [...before, 'SUMATIF_AKHIR', 'NILAI_RAPOR'] : before
}

const derived = new Set<GradeColumnType>(['RATA2', 'NILAI_RAPOR'])
/** Named, but no score that could be missed: what is worked out, or says who it is. */
export const isBesideScores = (type: GradeColumnType, label: string) => derived.has(type) || noScore.test(plain(label))

/**
 * What each column of a block holds. A heading decides. Where it names nothing that the sheet has, as "Praktik", those that
 * may hold scores are taken in order, if `mayGuess`.
 */
export function columnsOf(heading: string[], rows: string[][], known: Known, mayGuess = true): Column[] {
  if (!heading.length) return guessedColumns(rows, known)
  const width = Math.max(heading.length, mayGuess ? Math.max(0, ...rows.map(({ length }) => length)) : 0)
  const labels = Array.from({ length: width }, (_, index) => heading[index] ?? '')
  // Whatever its heading, the column with this sheet's students names them: "Murid", or a teacher's name may stand before it.
  const { nis, nama } = studentColumns(rows, known.students, heading)
  const types = labels.map((label, index): GradeColumnType => {
    if (index === nama) return 'NAMA'
    if (index === nis) return 'NIS'
    const type = detectGradeColumnType(label, known.layout)
    return (type === 'NAMA' && nama >= 0) || (type === 'NIS' && nis >= 0) ? 'UNKNOWN' : type
  })
  // "Tugas 1" and "UH 1" cannot both fill the first slot. The first that holds anything does.
  const isFirst = (index: number) => {
    const same = types.flatMap((type, place) => (type === types[index] ? place : []))
    return index === (same.find((place) => rows.some((cells) => cells[place])) ?? same[0])
  }
  const columns = labels.map((label, index): Column => ({
    index,
    label: label || `Kolom ${index + 1}`,
    type: isFirst(index) ? types[index]! : 'UNKNOWN',
  }))
  const isKnown = columns.some(({ type }) => type !== 'UNKNOWN' && !identity.has(type) && !derived.has(type))
  if (isKnown || !mayGuess) return columns
  const behind = types.findLastIndex((type) => identity.has(type)) + 1
  // Forms tell the score before the name. Beside it stand answers, or the parts of which it was made.
  const isNamed = types.some((type) => type !== 'NO' && identity.has(type))
  const isTotal = ({ index, label }: Column) =>
    isNamed && (index < behind || known.layout !== 'own') && /^(nilai|skor|score)$/i.test(label)
  const totals = columns.filter(isTotal)
  const open = totals.length
    ? totals
    : columns.filter(({ index, label, type }) => index >= behind && type === 'UNKNOWN' && !isBesideScores(type, label))
  const guessed = guessedColumns(
    rows.map((cells) => open.map(({ index }) => cells[index] ?? '')),
    { layout: known.layout },
  )
  return columns.map((column) => {
    const type = guessed[open.indexOf(column)]?.type
    return type ? { ...column, type, isAssumed: true } : column
  })
}
