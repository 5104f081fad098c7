import type { NilaiRapor } from '@/grades/rules'
import { cleanIdCell, nameMatchKey, stripLeadingZeros } from '@/students/compare/rules'

import {
  detectGradeColumnType,
  hasMeans,
  headingOf,
  isErrorCell,
  isFirstOfType,
  isHeaderLine,
  isNumberCell,
  isPredicateCell,
  parseGradeCell,
  type GradeColumnType,
} from './pastedSheet'
import { GRID_FIELDS, type EntryMode, type GridField } from './sheetRows'

type Start = { row: number; column: number }
type Student = Record<'siswa_id' | 'nis' | 'nama', string>

export type PasteTarget<Column extends string> = {
  students: Student[]
  /** Those that are on the screen, if not all. */
  shown?: Student[]
  columns: readonly Column[]
  /** Where the scores under each kind of heading belong. */
  headings: Partial<Record<GradeColumnType, Column>>
  /** Which column a heading names, where they have names of their own. */
  columnOf?: (heading: string) => Column | undefined
  mode?: EntryMode
  /** Whether a column that is blank in all lines leaves its cells as they are. */
  ignoresBlankColumns?: boolean
  /** What a cell sets there, if it holds anything for that column. */
  valueOf: (cell: string, column: Column) => string | undefined
}

/** No score is as long as a NISN. */
const isSexOrNumber = (cell = '') => /^(l|p|lk|pr|\d{5,})$/i.test(cell)
const isScoreCell = (cell = '') => cell === '' || cell === '-' || isNumberCell(cell) || isErrorCell(cell)

const gradeHeadings: Record<EntryMode, PasteTarget<GridField>['headings']> = {
  sumatif: {
    SUMATIF_1: 'sumatif_1',
    SUMATIF_2: 'sumatif_2',
    SUMATIF_3: 'sumatif_3',
    SUMATIF_4: 'sumatif_4',
    SUMATIF_AKHIR: 'sumatif_akhir',
    DESKRIPSI_CP: 'deskripsi_cp',
  },
  kategori: { NILAI: 'nilai', DESKRIPSI: 'deskripsi_cp' },
}

export const placeBlock = (block: string[][], start: Start, students: NilaiRapor[], mode: EntryMode) =>
  placeCells<GridField>(block, start, {
    students,
    columns: GRID_FIELDS[mode],
    headings: gradeHeadings[mode],
    mode,
    // A form in which only the daily tests were filled in wipes out neither the examination nor the competence texts.
    ignoresBlankColumns: true,
    valueOf(cell, column) {
      if (isErrorCell(cell)) return undefined
      if (column === 'deskripsi_cp') {
        // Behind the scores a number is no competence text, but a report value.
        const isScore = isNumberCell(cell) && GRID_FIELDS[mode][start.column] !== column
        return isScore ? undefined : cell.replace(/\s*\n\s*/g, ' ')
      }
      return isScoreCell(cell) ? String(parseGradeCell(cell) ?? '') : undefined
    },
  })

const identity: GradeColumnType[] = ['NO', 'NIS', 'NISN', 'NAMA']
/** The mean and the report value, which are worked out and have no cell to go to. */
const derived: GradeColumnType[] = ['RATA2', 'NILAI_RAPOR']
/** The pass mark stands beside the scores in some class lists. */
const isPassMark = (heading = '') => /^kk(m|tp)$/i.test(heading)

/** Where the cells of a block that was copied from a spreadsheet land: by its headings and numbers, else as they stand. */
export function placeCells<Column extends string>(block: string[][], start: Start, target: PasteTarget<Column>) {
  const { students, shown = students, columns, headings, columnOf, mode, ignoresBlankColumns, valueOf } = target
  const lines = block.map((cells) => cells.map((cell) => cell.trim()))
  while (lines.length && !lines.at(-1)!.some(Boolean)) lines.pop()

  const isText = columns[start.column] === 'deskripsi_cp'
  const isOwnHeading = (cells: string[]) =>
    !!columnOf && !cells.some(isNumberCell) && cells.filter((cell) => columnOf(cell)).length > 1
  const { heading, height } = headingOf(
    isText ? lines.slice(0, 1) : lines,
    mode,
    (cells) => isHeading(cells, isText) || isOwnHeading(cells),
  )
  const isTitled = !height && block.length > shown.length - start.row && hasOwnTitle(lines, isText)
  lines.splice(0, isTitled ? 1 : height)
  const types = heading.map((cell) => detectGradeColumnType(cell, mode))
  const isHeaded = (type: GradeColumnType, index: number) => !!headings[type] && isFirstOfType(types, index, lines)
  const first = types.find(isHeaded)
  const isByHeading = !!first && (start.column === 0 || headings[first] === columns[start.column])

  const [nis, nama] = start.column ? [-1, -1] : identityPlaces(types, lines, students, mode)
  const behind = Math.max(nis, nama) + 1
  const hasIdentity = behind > 0
  const hasPredicates = !heading.length && !isText && takeOutPredicates(lines, behind)
  const named = hasIdentity && studentsOf(lines, students, nis, nama)
  const targets = named || shown.slice(start.row)

  const count = Math.max(0, ...lines.map(({ length }) => length))
  const isGraded = (index: number) => isHeaded(types[index] ?? 'UNKNOWN', index)
  const identityWidth = hasIdentity ? firstScorePlace(lines, behind, isGraded) : 0
  const means = heading.length || !headings.SUMATIF_AKHIR ? [] : derivedPlaces(lines, start, identityWidth)
  const isDerived = (type: GradeColumnType, index: number) =>
    derived.includes(columnOf ? detectGradeColumnType(heading[index]!) : type)
  const skipped = types.flatMap((type, index) =>
    (!start.column && identity.includes(type)) || isDerived(type, index) || isPassMark(heading[index]) ? index : [],
  )
  const scored = Array.from({ length: count }, (_, index) => index).filter(
    (index) =>
      ![...skipped, ...means].includes(index) && (index >= identityWidth || (heading.length > 0 && index < behind)),
  )
  const own = scored.map((index) => columnOf?.(heading[index] ?? ''))
  // Where those that are known stand in this sheet's order, the others do, too.
  const isByName = own.some((column, offset) => column && column !== columns[start.column + offset])
  const all = scored.map((index, offset) => {
    const type = types[index] ?? 'UNKNOWN'
    const byName = own.indexOf(own[offset]) === offset && own[offset]
    const byHeading = isHeaded(type, index) && headings[type]
    const column = isByName ? byName : isByHeading ? byHeading : columns[start.column + offset]
    return { index, offset, column: column || undefined }
  })
  const blank = ignoresBlankColumns ? all.filter(({ index }) => lines.every((cells) => !cells[index])) : []
  const places = all.filter((one) => !blank.includes(one))

  const landed = lines.flatMap((cells, place) =>
    places.flatMap(({ index, offset, column }) => {
      const row = targets[place]?.siswa_id
      const value = row && column && index < cells.length ? valueOf(cells[index]!, column) : undefined
      return value === undefined ? [] : { row: row!, column: column!, value, offset }
    }),
  )
  const edits = landed.map(({ offset: _offset, ...edit }) => edit)
  const nameOf = (cells: string[]) => cells[nama] || cells[nis] || ''
  return {
    edits,
    height: new Set(edits.map(({ row }) => row)).size,
    width: Math.max(0, ...landed.map(({ offset }) => offset + 1)),
    /** Names somebody, but nobody of this sheet: it went in order. */
    isUnmatched: hasIdentity && !named && lines.some(nameOf),
    /** Lines that went in order, past the last student. */
    beyond: named ? 0 : Math.max(0, lines.length - targets.length),
    /** Who is not on this sheet, or not alone with that name. */
    strangers: named ? lines.filter((_, place) => !named[place]).flatMap((cells) => nameOf(cells) || []) : [],
    /** Columns that are blank in all lines and have been left as they are. */
    untouched: blank.flatMap(({ column }) => column ?? []),
    /** Columns of scores that have gone nowhere. */
    unused: [
      ...(isByName || isByHeading ? places.flatMap(({ index, column }) => (column ? [] : heading[index] || [])) : []),
      ...(means.length ? ['rata-rata'] : []),
      ...(hasPredicates ? ['predikat'] : []),
    ],
  }
}

/** Tells whether there was a column of them. Among the scores a letter stands for one that is missing. */
function takeOutPredicates(lines: string[][], from: number) {
  const behindScores = Math.max(from, ...lines.map((cells) => cells.findLastIndex(isNumberCell) + 1))
  const all = Array.from({ length: Math.max(0, ...lines.map(({ length }) => length)) }, (_, index) => index)
  const places = all.slice(behindScores).filter((index) => {
    const filled = lines.flatMap((cells) => (cells[index] === '-' ? [] : cells[index] || []))
    return filled.length > 0 && filled.every(isPredicateCell)
  })
  for (const index of places.toReversed()) for (const cells of lines) cells.splice(index, 1)
  return places.length > 0
}

/** Class lists tell more than the name: the sex, the NISN, the class. Their scores begin behind that. */
function firstScorePlace(lines: string[][], from: number, isGraded: (index: number) => boolean) {
  const isPersonal = (index: number) =>
    lines.some((cells) => isSexOrNumber(cells[index])) || lines.every((cells) => !isScoreCell(cells[index]))
  const places = (lines[0] ?? []).map((_, index) => index).slice(from)
  return places.find((index) => isGraded(index) || !isPersonal(index)) ?? from
}

/** Whether a column that has a line more than there are students begins with its title, whatever it says. */
function hasOwnTitle([title = [], ...others]: string[][], isTextColumn: boolean) {
  const [first = ''] = title
  if (isTextColumn) return first.length < 40 && /\b(cp|capaian|kompetensi|deskripsi|catatan|keterangan)\b/i.test(first)
  const isWorded = title.some(Boolean) && !title.some(isNumberCell)
  return isWorded && others.length > 0 && others.every((cells) => cells.every(isScoreCell))
}

/** A competence text may well hold the words of a heading, so there only the heading's own count. */
function isHeading(cells: string[], isTextColumn: boolean) {
  const [first = ''] = cells
  if (isTextColumn) return /^(cp|capaian kompetensi( \(cp\))?|deskripsi( rapor)?)$/i.test(first)
  return !isScoreCell(first) && !cells.some(isNumberCell) && isHeaderLine(cells)
}

/** Where NIS and name stand: as the headings say, else where this sheet's students do or behind the running number. */
function identityPlaces(types: GradeColumnType[], lines: string[][], students: Student[], mode?: EntryMode) {
  if (types.length) return [types.indexOf('NIS'), types.indexOf('NAMA')] as const
  const placeIn = (keys: string[], keyOf: (cell: string) => string) =>
    [0, 1, 2, 3, 4].findIndex((place) => lines.some((cells) => keys.includes(keyOf(cells[place] ?? ''))))
  // No score is above 100, or written as `2425.10.001`.
  const nis = placeIn(
    students.map((one) => numberKey(one.nis)).filter((key) => !(Number(key) <= 100)),
    numberKey,
  )
  const nama = placeIn(students.map((one) => nameMatchKey(one.nama)).filter(Boolean), nameMatchKey)
  if (nama < 0 && lines.some((cells) => beginsWithStudent(cells, mode))) return [1, 2] as const
  if (Math.max(nis, nama) >= 0) return [nis, nama] as const
  // A word may stand for one score, but not another one in each line: these are another class's students.
  const holdsNames = (place: number) => {
    const words = lines.flatMap((cells) =>
      isScoreCell(cells[place]) || !isScoreCell(cells[place + 1]) ? [] : cells[place],
    )
    return lines.length > 1 && new Set(words).size === lines.length
  }
  const isNumbered = lines.every(([first], place) => Number(first) === place + 1 || isSexOrNumber(first))
  const numbers = [0, 1].findIndex(
    (place) => lines.length > 1 && lines.every((cells) => /^\d{5,}$/.test(cells[place]!)),
  )
  return [numbers, holdsNames(0) ? 0 : isNumbered && holdsNames(1) ? 1 : -1] as const
}

/** Number, NIS and name, then scores. */
function beginsWithStudent(cells: string[], mode?: EntryMode) {
  const [, , name = '', next, score] = cells
  return (
    cells.length >= (mode === 'kategori' ? 4 : 6) &&
    name.length > 2 &&
    !isNumberCell(name) &&
    isScoreCell(isSexOrNumber(next) ? score : next)
  )
}

const numberKey = (text = '') => (/\d/.test(text) ? stripLeadingZeros(cleanIdCell(text)) : '')

/**
 * Each line's student by NIS, or by name where it has none. A block with foreign numbers goes by its names alone. Who has
 * another's NIS and the own name is nobody: only the user knows whose scores these are.
 */
function studentsOf(lines: string[][], students: Student[], nis: number, nama: number) {
  const only = (cell: string | undefined, keyOf: (student: Student) => string, key: (text?: string) => string) => {
    const [student, other] = key(cell) ? students.filter((one) => keyOf(one) === key(cell)) : []
    return other ? undefined : student
  }
  const byName = (cells: string[]) => only(cells[nama], (one) => nameMatchKey(one.nama), nameMatchKey)
  function byNumber(cells: string[]) {
    const named = byName(cells)
    if (!numberKey(cells[nis])) return named
    if (!named) return only(cells[nis], (one) => numberKey(one.nis), numberKey)
    // Two may have been given one number: then the name tells which of them.
    return numberKey(named.nis) === numberKey(cells[nis]) ? named : undefined
  }
  const [numbered, named] = [lines.map(byNumber), lines.map(byName)]
  const count = (found: typeof numbered) => found.filter(Boolean).length
  // Who has no NIS yet stands with his NISN. That of the others is foreign here.
  const found = count(numbered) * 2 >= count(named) ? numbered : named
  if (!found.some(Boolean)) return undefined
  // A whole grade's list may hold a namesake from another class: of two lines for one student only his number decides.
  const isAlone = (student: Student) => found.indexOf(student) === found.lastIndexOf(student)
  const hasNumber = (student: Student, cells: string[]) =>
    !!numberKey(student.nis) && numberKey(student.nis) === numberKey(cells[nis])
  return found.map((student, place) =>
    student && (isAlone(student) || hasNumber(student, lines[place]!)) ? student : undefined,
  )
}

/** In the sheet's own copy without its headings, the derived columns are known by their place. */
function derivedPlaces(lines: string[][], start: Start, before: number) {
  const width = Math.max(...lines.map((cells) => cells.findLastIndex(Boolean) + 1)) - before
  const areScores = (...places: number[]) =>
    lines.every((cells) => places.every((place) => isScoreCell(cells[before + place])))
  if (start.column || !areScores(4, 5)) return []
  // The text may stand right behind the final summative.
  const hasValue = areScores(6)
  // Else a seventh column would have no cell.
  const isOwn = (width > 6 && hasValue) || (width > 4 && hasMeans(lines, before))
  return isOwn ? [before + 4, ...(hasValue ? [before + 6] : [])] : []
}

const inOrder =
  'NIS pada data tidak cocok dengan lembar ini, sehingga nilai ditempel menurut urutan baris. Periksa sebelum menyimpan.'

/** What the user must know of a pasted block. */
export function pasteWarnings({
  isUnmatched,
  beyond,
  strangers,
  unused,
}: Omit<ReturnType<typeof placeCells>, 'edits' | 'untouched'>) {
  const [first, second, third, ...others] = strangers
  const names =
    [first, second, third].filter(Boolean).join(', ') + (others.length ? ` dan ${others.length} lainnya` : '')
  return [
    isUnmatched && inOrder,
    beyond && `${beyond} baris terakhir tidak ditempel: lembar ini tidak memiliki siswa sebanyak itu.`,
    first &&
      `${strangers.length} baris tidak ditempel karena NIS dan namanya tidak menunjuk satu siswa, atau siswanya tidak ada di lembar ini: ${names}.`,
    unused.length && `Kolom tidak ditempel: ${unused.join(', ')}.`,
  ].filter((text) => typeof text === 'string')
}
