// Where the cells of a block that was copied from a spreadsheet land. What is not certain is told, and not written.
import { firstOf } from '@/core/format'
import type { NilaiRapor } from '@/grades/rules'
import { cleanIdCell, nameMatchKey, stripLeadingZeros } from '@/students/compare/rules'

import {
  behindMean,
  detectGradeColumnType,
  headingLine,
  isMean,
  isNumberCell,
  isScoreCell,
  parseGradeCell,
  type GradeColumnType,
} from './pastedSheet'
import { COPY_HEADS, GRID_FIELDS, type EntryMode, type GridField } from './sheetRows'

type Start = { row: number; column: number }
type Student = Record<'siswa_id' | 'nis' | 'nama', string>

export type PasteTarget<Field extends string> = {
  students: Student[]
  /** Those that are on the screen, if not all. Scores without names go to them in order. */
  shown?: Student[]
  columns: readonly Field[]
  /** The column that a heading names. */
  columnOf: (heading: string) => Field | undefined
  /** What a cell sets there, if it holds anything for that column. */
  valueOf: (cell: string, column: Field) => string | undefined
}

const gradeFields: Partial<Record<GradeColumnType, GridField>> = {
  SUMATIF_1: 'sumatif_1',
  SUMATIF_2: 'sumatif_2',
  SUMATIF_3: 'sumatif_3',
  SUMATIF_4: 'sumatif_4',
  SUMATIF_AKHIR: 'sumatif_akhir',
  NILAI: 'nilai',
  DESKRIPSI_CP: 'deskripsi_cp',
  DESKRIPSI: 'deskripsi_cp',
}

export function placeBlock(block: string[][], start: Start, students: NilaiRapor[], mode: EntryMode) {
  // The sheet's own copy has more columns than can be typed into. Without its heading its width tells it.
  const isOwnCopy = !start.column && block[0]?.length === COPY_HEADS[mode].length && headingLine(block) < 0
  return placeCells<GridField>(isOwnCopy ? [COPY_HEADS[mode], ...block] : block, start, {
    students,
    columns: GRID_FIELDS[mode],
    columnOf: (heading) => gradeFields[detectGradeColumnType(heading, mode)],
    valueOf(cell, column) {
      if (column === 'deskripsi_cp') return isNumberCell(cell) ? undefined : cell.replace(/\s*\n\s*/g, ' ')
      return isScoreCell(cell) ? String(parseGradeCell(cell) ?? '') : undefined
    },
  })
}

/** Columns go by their headings, else as they stand. Lines go to the students that they name, else in order. */
export function placeCells<Field extends string>(block: string[][], start: Start, target: PasteTarget<Field>) {
  const { students, shown = students, columns, columnOf, valueOf } = target
  const lines = block.map((cells) => cells.map((cell) => cell.trim()))
  while (lines.length && !lines.at(-1)!.some(Boolean)) lines.pop()
  const fits = (cell: string) => valueOf(cell, columns[start.column]!) !== undefined
  const heading = takeHeading(lines, fits)
  const width = Math.max(0, ...lines.map(({ length }) => length))
  const isFilled = (index: number) => lines.some((cells) => cells[index])

  // From another cell than the first on, a block without a heading is taken as it stands.
  const { nis, nama } = heading.length || !start.column ? peopleIn(heading, lines, students) : { nis: -1, nama: -1 }
  const hasPeople = Math.max(nis, nama) >= 0
  const targets = hasPeople ? studentsOf(lines, students, nis, nama) : shown.slice(start.row)

  const isCounted = !heading.length && !start.column && isCount(lines, start.row)
  let first = Math.max(nis, nama, isCounted ? 0 : -1) + 1
  // Behind a name often stands `L` or `P`.
  while (hasPeople && isFilled(first) && lines.every(({ [first]: cell }) => !cell || !fits(cell))) first++
  // The only scores of a list go where it is pasted, if their heading names no other column. Away from the first, a single
  // column goes there in any case.
  const isOnlyOne = width === first + 1 && !heading.some((one) => columnOf(one))
  const isInOrder = !heading.length || (heading.length === 1 && start.column > 0) || isOnlyOne
  let next = start.column
  const fields = Array.from({ length: width }, (_, index) => {
    if (!isInOrder) return columnOf(heading[index] ?? '')
    if (index < first) return undefined
    if (!isMean(lines, first, index)) return columns[next++]
    next = behindMean(next)
    return undefined
  }).map((field, index, all) => (all.indexOf(field) === index ? field : undefined))
  const valueAt = (cell: string, index: number) => fields[index] && valueOf(cell, fields[index])

  const mayBeShifted = !heading.length && (lines.length > 1 || hasPeople)
  if (mayBeShifted && isShifted(lines, fields, valueAt)) return { edits: [], height: 0, width: 0, warnings: [unclear] }

  const edits = lines.flatMap((cells, place) =>
    cells.flatMap((cell, index) => {
      const [row, column, value] = [targets[place]?.siswa_id, fields[index], valueAt(cell, index)]
      // A column that nobody has filled in empties nothing.
      const isSet = row && column && value !== undefined && (lines.length < 2 || isFilled(index))
      return isSet ? { row, column, value } : []
    }),
  )
  const beyond = hasPeople ? 0 : Math.max(0, lines.length - targets.length)
  const strangers = hasPeople ? lines.flatMap((cells, n) => (targets[n] ? [] : cells[nama] || cells[nis] || [])) : []
  const isTaken = (index: number) =>
    fields[index] && (!edits.length || lines.some(({ [index]: cell }) => cell && valueAt(cell, index) !== undefined))
  const unused = fields.flatMap((_, index) => {
    const label = heading[index] || `Kolom ${index + 1}`
    return isTaken(index) || index < first || besides.has(detectGradeColumnType(label)) || !isFilled(index) ? [] : label
  })
  const assumed =
    isOnlyOne && edits.length ? heading.slice(first).filter((label) => label && !/^nilai$/i.test(label)) : []
  return {
    edits,
    height: new Set(edits.map(({ row }) => row)).size,
    width: fields.filter(Boolean).length,
    warnings: [
      beyond && `${beyond} baris terakhir tidak ditempel: lembar ini tidak memiliki siswa sebanyak itu.`,
      strangers.length &&
        `${strangers.length} baris tidak ditempel karena NIS dan namanya tidak menunjuk satu siswa, atau siswanya tidak ada di lembar ini: ${firstOf(strangers)}.`,
      assumed.length && `Judul kolom tidak dikenal, jadi ditempel menurut urutan: ${assumed.join(', ')}.`,
      unused.length && `Kolom tidak ditempel: ${unused.join(', ')}.`,
    ].filter((text) => typeof text === 'string'),
  }
}

const unclear =
  'Tidak ada yang ditempel: urutan kolomnya tidak jelas. Salin beserta baris judulnya, atau nilainya saja.'

/** Stand beside the scores, and are missed by nobody. */
const besides = new Set<GradeColumnType>(['NO', 'NIS', 'NISN', 'NAMA', 'RATA2', 'NILAI_RAPOR'])

/** Takes the heading, and what stands above it, from the lines. */
function takeHeading(lines: string[][], fits: (cell: string) => boolean) {
  const place = headingLine(lines)
  const [title = '', ...others] = lines[place] ?? []
  // A competence text may hold the words of a heading.
  const isText = !others.length && fits(title) && !/^(cp|capaian kompetensi( \(cp\))?|deskripsi( rapor)?)$/i.test(title)
  return isText ? [] : (lines.splice(0, place + 1)[place] ?? [])
}

/** Running numbers stand before scores, which are higher. Days of absence are not. */
const isCount = (lines: string[][], startRow: number) =>
  lines.length > 1 &&
  lines.every(([number], n) => [n + 1, startRow + n + 1].includes(Number(number))) &&
  lines.flat().some((cell) => Number.parseFloat(cell) > startRow + lines.length)

/** Names, or a title that says nothing here, would move the scores: a column or the first line holds nothing that fits. */
function isShifted(
  lines: string[][],
  fields: (string | undefined)[],
  valueAt: (cell: string, index: number) => string | undefined,
) {
  const isForeign = (cells: [cell: string, index: number][]) => {
    const filled = cells.filter(([cell]) => cell)
    return filled.length > 0 && filled.every(([cell, index]) => valueAt(cell, index) === undefined)
  }
  const [title = []] = lines
  return (
    isForeign(title.map((cell, index) => [cell, index])) ||
    fields.some((field, index) => field && isForeign(lines.map((cells) => [cells[index] ?? '', index])))
  )
}

const numberKey = (text?: string) => (/\d/.test(text ?? '') ? stripLeadingZeros(cleanIdCell(text)) : '')

/** The columns with the students' numbers and names, by their headings or by who stands there. -1 for none. */
function peopleIn(heading: string[], lines: string[][], students: Student[]) {
  const types = heading.map((label) => detectGradeColumnType(label))
  const titled = (type: GradeColumnType) => (types.includes(type) ? types.indexOf(type) : undefined)
  const holding = (keys: string[], keyOf: (cell: string) => string) =>
    lines.map((cells) => cells.findIndex((cell) => cell && keys.includes(keyOf(cell)))).find((index) => index >= 0)
  const names = students.map((one) => nameMatchKey(one.nama))
  // A short one may be a score.
  const numbers = students.map((one) => numberKey(one.nis)).filter((number) => number.length > 3)
  // Another class's list has the name behind number and NIS.
  const isList = ([, , name = '', score = '', , more]: string[]) =>
    more !== undefined && name.length > 2 && !isNumberCell(name) && isScoreCell(score)
  const other = !heading.length && lines.some(isList) ? 2 : -1
  const nama = titled('NAMA') ?? holding(names, nameMatchKey) ?? other
  // Most students are known by their NIS: beside a name, the NISN says nothing.
  const nis = titled('NIS') ?? holding(numbers, numberKey) ?? (nama < 0 ? titled('NISN') : undefined) ?? -1
  return { nis, nama }
}

/** Each line's student by NIS, else by name. Of two lines for one student neither counts. */
function studentsOf(lines: string[][], students: Student[], nis: number, nama: number) {
  const found = lines.map((cells) => {
    const [number, name] = [numberKey(cells[nis]), nameMatchKey(cells[nama])]
    const numbered = students.filter((one) => number && numberKey(one.nis) === number)
    const namesakes = students.filter((one) => name && nameMatchKey(one.nama) === name)
    const [student, other] = numbered.length
      ? numbered.filter((one) => !namesakes.length || namesakes.includes(one))
      : // Whoever has another number of the same length is from another class.
        namesakes.filter((one) => !number || numberKey(one.nis).length !== number.length)
    return other ? undefined : student
  })
  return found.map((student) => (found.indexOf(student) === found.lastIndexOf(student) ? student : undefined))
}

const isFilledIn = (value: unknown) => !!value && value !== '0'

/** Pastes, and tells whose scores blank cells have taken away, maybe further down than the screen shows. */
export function emptiedBy<Edit extends { row: string; column: string }>(
  edits: Edit[],
  students: Pick<Student, 'siswa_id' | 'nama'>[],
  valueOf: (edit: Edit) => unknown,
  paste: () => void,
) {
  const filled = edits.filter((edit) => isFilledIn(valueOf(edit)))
  paste()
  const emptied = filled.filter((edit) => !isFilledIn(valueOf(edit)))
  const names = students.filter(({ siswa_id }) => emptied.some(({ row }) => row === siswa_id)).map(({ nama }) => nama)
  return names.length
    ? [`Sel kosong menghapus isian yang sudah ada: ${firstOf(names)}. Periksa sebelum menyimpan.`]
    : []
}
