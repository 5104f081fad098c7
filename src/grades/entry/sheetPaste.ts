import { firstOf } from '@/core/format'
import type { NilaiRapor } from '@/grades/rules'
import { nameMatchKey } from '@/students/compare/rules'

import { isErrorCell, isNumberCell, isPredicateCell, numberKey, parseGradeCell, scoreOfMaximum } from './pastedCells'
import {
  columnsOf,
  headingOf,
  identity,
  isBesideScores,
  PREDICATE,
  type Column,
  type GradeColumnType,
  type Layout,
} from './pastedColumns'
import { GRID_FIELDS, type EntryMode, type GridField } from './sheetRows'

type Start = { row: number; column: number }
type Student = Record<'siswa_id' | 'nis' | 'nama', string>

export type PasteTarget<Field extends string> = {
  students: Student[]
  /** Those that are on the screen, if not all. */
  shown?: Student[]
  columns: readonly Field[]
  layout?: Layout
  /** Where each kind of column belongs. */
  headings?: Partial<Record<GradeColumnType, Field>>
  /** Which column a heading names, where they have names of their own. */
  columnOf?: (heading: string) => Field | undefined
  /** Whether a column that is blank in all lines leaves its cells as they are. */
  ignoresBlankColumns?: boolean
  /** What a cell sets there, if it holds anything for that column. */
  valueOf: (cell: string, column: Field) => string | undefined
}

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
    layout: mode,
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

/** Where the cells of a block that was copied from a spreadsheet land: by its headings and numbers, else as they stand. */
export function placeCells<Field extends string>(block: string[][], start: Start, target: PasteTarget<Field>) {
  const { students, shown = students, columns, layout, ignoresBlankColumns, valueOf } = target
  const lines = block.map((cells) => cells.map((cell) => scoreOfMaximum(cell.trim())))
  while (lines.length && !lines.at(-1)!.some(Boolean)) lines.pop()

  const isText = columns[start.column] === 'deskripsi_cp'
  const known = { layout, students, isOwnName: (cell: string) => !!target.columnOf?.(cell) }
  const found = isText && lines.every(({ length }) => length === 1) ? textHeading(lines) : headingOf(lines, known)
  // A word may stand for a student's missing score, but not another one in each column.
  const isVaried = !isText && new Set(lines[0]?.filter(Boolean)).size > 1
  const isLonger = isVaried || block.length > shown.length - start.row
  const isTitled = !found.height && (found.first === 1 ? isOverScores(lines) : isLonger && hasOwnTitle(lines, isText))
  const { heading, height } = isTitled ? { heading: lines[0]!, height: 1 } : found
  const rows = lines.slice(height)

  const read = columnsOf(heading, rows, known)
  const places = placesOf(read, start, target, heading.length > 0)
  const isAsItStands = start.column > 0 && !heading.length
  const placeOf = (type: GradeColumnType) => (isAsItStands ? -1 : read.findIndex((column) => column.type === type))
  const nis = placeOf('NIS') < 0 ? placeOf('NISN') : placeOf('NIS')
  const nama = placeOf('NAMA')
  const hasIdentity = Math.max(nis, nama) >= 0
  const named = hasIdentity && studentsOf(rows, students, nis, nama)
  const targets = named || shown.slice(start.row)

  const isBlank = ({ index }: Column) => rows.every((cells) => !cells[index])
  const isOfLetters = (one: Column) =>
    !isBlank(one) && rows.every(({ [one.index]: cell }) => !cell || isPredicateCell(cell))
  const blank = ignoresBlankColumns ? places.filter(isBlank) : []
  const landed = rows.flatMap((cells, place) =>
    places.flatMap((one, offset) => {
      const { index, column } = one
      const row = targets[place]?.siswa_id
      const isSet = row && column && index < cells.length && !blank.includes(one)
      const value = isSet ? valueOf(cells[index]!, column) : undefined
      return value === undefined ? [] : { row: row!, column: column!, value, offset }
    }),
  )
  const edits = landed.map(({ offset: _offset, ...edit }) => edit)
  const nameOf = (cells: string[]) => cells[nama] || cells[nis] || ''
  /** A number as long as the student's own may be that of a namesake in another class. */
  const hasOtherNumber = (cells: string[], student?: Student) => {
    const [own, given] = [numberKey(student?.nis), numberKey(cells[nis])]
    return own !== given && own.length === given.length
  }
  return {
    edits,
    height: new Set(edits.map(({ row }) => row)).size,
    width: Math.max(0, ...landed.map(({ offset }) => offset + 1)),
    /** Names somebody, but nobody of this sheet: it went in order. */
    isUnmatched: hasIdentity && !named && rows.some(nameOf),
    /** Names its students, but from another cell than the first on nobody reads them. */
    isAside: isAsItStands && !isText && read.some(({ type }) => type === 'NIS' || type === 'NAMA'),
    /** Its students are known, but only the order tells its columns. */
    isUntitled: !!named && !heading.length,
    /** Lines that went in order, past the last student. */
    beyond: named ? 0 : Math.max(0, rows.length - targets.length),
    /** Who is not on this sheet, or not alone with that name. */
    strangers: named ? rows.filter((_, place) => !named[place]).flatMap((cells) => nameOf(cells) || []) : [],
    /** Who was found by name, though another number stands there. */
    renumbered: rows.filter((cells, place) => named && hasOtherNumber(cells, named[place])).map(nameOf),
    /** Columns that are blank in all lines and have been left as they are. */
    untouched: blank.flatMap(({ column }) => column ?? []),
    /** Headings that say nothing here: their columns went in order. */
    assumed: start.column
      ? []
      : places.flatMap(({ column, isAssumed, label }) =>
          column && isAssumed && !/^nilai$/i.test(label) && !target.columnOf?.(label) ? label : [],
        ),
    /** Columns of scores that have gone nowhere, also those that hold letters. */
    unused: [
      ...places.flatMap((one) => (one.column || isBlank(one) ? [] : one.label)),
      ...read.flatMap((one) => {
        const own = one.type === 'UNKNOWN' && isOfLetters(one) && target.columnOf?.(one.label)
        return own && !places.some(({ index, column }) => index === one.index || column === own) ? one.label : []
      }),
    ],
  }
}

type Place<Field> = Column & { column?: Field }

/** The columns that hold grades, each with its own on the sheet, if there is one. */
function placesOf<Field extends string>(
  read: Column[],
  start: Start,
  { columns, headings = {}, columnOf }: PasteTarget<Field>,
  isHeaded: boolean,
): Place<Field>[] {
  const inOrder = (list: Column[]) => list.map((one, offset) => ({ ...one, column: columns[start.column + offset] }))
  if (columnOf) {
    const scores = start.column && !isHeaded ? read : read.filter(({ type }) => type === 'NILAI')
    const own = scores.map(({ label }) => columnOf(label))
    // Of foreign headings only as many as the sheet's own may stand for these.
    const isForeign = isHeaded && !start.column && scores.length > 1 && scores.length < columns.length
    if (isForeign && !own.some(Boolean)) return scores
    // Where those that are known stand in this sheet's order, the others do, too.
    const isByName = own.some((column, offset) => column && column !== columns[start.column + offset])
    if (!isByName) return inOrder(scores)
    return scores.map((one, offset) => ({
      ...one,
      column: own.indexOf(own[offset]) === offset ? own[offset] : undefined,
    }))
  }
  const known = read.filter(({ type }) => headings[type])
  const first = known[0]
  // The sex and the class stand before the scores, and are missed by nobody.
  const isMissed = ({ type, label, index }: Column) =>
    !identity.has(type) && (!!headings[type] || (isHeaded ? !isBesideScores(type, label) : index > (first?.index ?? 0)))
  const isByName =
    isHeaded && !first?.isAssumed && (known.length > 1 || headings[first?.type ?? 'UNKNOWN'] === columns[start.column])
  if (!start.column || isByName) return read.filter(isMissed).map((one) => ({ ...one, column: headings[one.type] }))
  // From another cell than the first on, a block is taken as it stands.
  if (isHeaded) {
    const scores = read.filter((one) => isMissed(one) && (one.isAssumed || !first?.isAssumed))
    // What stands before the first that is known, as a father's name, moves none of them.
    const isBefore = ({ index }: Column) => index < (first?.index ?? 0) && !first?.isAssumed
    return [...inOrder(scores.filter((one) => !isBefore(one))), ...scores.filter(isBefore)]
  }
  const isPredicate = ({ label }: Column) => label === PREDICATE
  return [...inOrder(read.filter((one) => !isPredicate(one))), ...read.filter(isPredicate)]
}

/** A competence text may well hold the words of a heading, so there only the heading's own count. */
function textHeading([[first = ''] = []]: string[][]) {
  const isHeading = /^(cp|capaian kompetensi( \(cp\))?|deskripsi( rapor)?)$/i.test(first)
  return isHeading ? { heading: [first], height: 1, first: -1 } : { heading: [], height: 0, first: -1 }
}

/** Whether words stand over the first student's scores: a heading, though it says nothing here. */
const isOverScores = ([title = [], student = []]: string[][]) =>
  !title.some(isNumberCell) && student.some((cell, index) => isNumberCell(cell) && !isScoreCell(title[index]))

/** Whether a column that has a line more than there are students begins with its title, whatever it says. */
function hasOwnTitle([title = [], ...others]: string[][], isTextColumn: boolean) {
  const [first = ''] = title
  if (isTextColumn) return first.length < 40 && /\b(cp|capaian|kompetensi|deskripsi|catatan|keterangan)\b/i.test(first)
  const isWorded = title.some(Boolean) && !title.some(isNumberCell)
  return isWorded && others.length > 0 && others.every((cells) => cells.every(isScoreCell))
}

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

const inOrder =
  'NIS pada data tidak cocok dengan lembar ini, sehingga nilai ditempel menurut urutan baris. Periksa sebelum menyimpan.'

const isFilled = (value: unknown) => !!value && value !== '0'

/**
 * Pastes, and tells whose scores it has taken away. Blank cells count, as in a spreadsheet, so a list of the others' scores empties
 * those that are filled in already, maybe further down than the screen shows.
 */
export function emptiedBy<Edit extends { row: string; column: string }>(
  edits: Edit[],
  students: Pick<Student, 'siswa_id' | 'nama'>[],
  valueOf: (edit: Edit) => unknown,
  paste: () => void,
) {
  const filled = edits.filter((edit) => isFilled(valueOf(edit)))
  paste()
  const emptied = filled.filter((edit) => !isFilled(valueOf(edit)))
  const names = students.filter(({ siswa_id }) => emptied.some(({ row }) => row === siswa_id)).map(({ nama }) => nama)
  return names.length
    ? [`Sel kosong menghapus isian yang sudah ada: ${firstOf(names)}. Periksa sebelum menyimpan.`]
    : []
}

/** What the user must know of a pasted block. */
export function pasteWarnings({
  isUnmatched,
  isAside,
  beyond,
  strangers,
  renumbered,
  unused,
  assumed,
}: Omit<ReturnType<typeof placeCells>, 'edits' | 'untouched'>) {
  return [
    isUnmatched && inOrder,
    isAside &&
      'Data tanpa baris judul ditempel apa adanya, tanpa mencocokkan siswa. Salin beserta baris judulnya agar dicocokkan.',
    beyond && `${beyond} baris terakhir tidak ditempel: lembar ini tidak memiliki siswa sebanyak itu.`,
    strangers.length &&
      `${strangers.length} baris tidak ditempel karena NIS dan namanya tidak menunjuk satu siswa, atau siswanya tidak ada di lembar ini: ${firstOf(strangers)}.`,
    renumbered.length &&
      `NIS pada data berbeda, jadi siswa ini dicocokkan menurut nama: ${firstOf(renumbered)}. Periksa sebelum menyimpan.`,
    assumed.length && `Judul kolom tidak dikenal, jadi ditempel menurut urutan: ${assumed.join(', ')}.`,
    unused.length && `Kolom tidak ditempel: ${unused.join(', ')}.`,
    unused.some((label) => /^Kolom \d/.test(label)) && 'Salin beserta baris judulnya agar semua kolom dikenali.',
  ].filter((text) => typeof text === 'string')
}
