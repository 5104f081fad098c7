// Where the cells of a block that was copied from a spreadsheet land. What is not certain is told, and not written.
import { firstOf } from '@/core/format'
import type { NilaiRapor } from '@/grades/rules'
import { cleanIdCell, nameMatchKey, stripLeadingZeros } from '@/students/compare/rules'

import {
  detectGradeColumnType,
  hasMean,
  headingLine,
  isMean,
  isNumberCell,
  isScoreCell,
  parseGradeCell,
  scoreFields,
  type GradeColumnType,
} from './pastedSheet'
import { COPY_HEADS, GRID_FIELDS, type EntryMode, type GridField } from './sheetRows'

type Start = { row: number; column: number }
type Student = Record<'siswa_id' | 'nis' | 'nama', string>

type PasteTarget<Field extends string> = {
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
  ...scoreFields,
  DESKRIPSI_CP: 'deskripsi_cp',
  DESKRIPSI: 'deskripsi_cp',
}

export function placeBlock(block: string[][], start: Start, students: NilaiRapor[], mode: EntryMode) {
  // The sheet's own copy has more columns than can be typed into. Without its heading, its mean tells it.
  const isOwnCopy =
    mode === 'sumatif' &&
    !start.column &&
    headingLine(block) < 0 &&
    block.every((cells) => cells.length === COPY_HEADS.sumatif.length && isMean(cells.slice(3, 7), cells[7]))
  return placeCells<GridField>(isOwnCopy ? [COPY_HEADS.sumatif, ...block] : block, start, {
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

  let first = Math.max(nis, nama) + 1
  // Behind a name often stands `L` or `P`.
  while (hasPeople && isFilled(first) && lines.every(({ [first]: cell }) => !cell || !fits(cell))) first++
  // Scores that are called just that go where they are pasted. Away from the first column, so does any single one.
  const isOnlyOne = width === first + 1 && /^(nilai|skor)?$/i.test(heading[first] ?? '')
  const isInOrder = !heading.length || (heading.length === 1 && start.column > 0) || isOnlyOne
  const fields = Array.from({ length: width }, (_, index) => {
    if (!isInOrder) return columnOf(heading[index] ?? '')
    return index < first ? undefined : columns[start.column + index - first]
  }).map((field, index, all) => (all.indexOf(field) === index ? field : undefined))

  const cells = lines.map((line, place) =>
    line.map((text, index) => {
      const column = fields[index]
      return { text, row: targets[place]?.siswa_id, column, value: column && valueOf(text, column) }
    }),
  )
  const holdsAny = (some: (typeof cells)[number]) => some.some(({ text, value }) => text && value !== undefined)
  const isForeign = (index: number) =>
    fields[index] && isFilled(index) && !holdsAny(cells.flatMap(({ [index]: cell }) => cell ?? []))
  // Below a title that says nothing here, scores would go to the next student; beside names and figures, to another test.
  const isShiftedDown =
    !hasPeople && lines.length > 1 && fields.some(Boolean) && lines[0]!.some(Boolean) && !holdsAny(cells[0]!)
  // One student's line may hold a word for a score, but no mean before a figure too many.
  const isMisplaced = (_: unknown, index: number) =>
    isForeign(index) && (hasPeople || lines.length > 1 || hasMean([lines[0]!.slice(0, index)], first))
  const isShiftedAside = !heading.length && (fields.some(isMisplaced) || hasFigures(lines, first, start.row))
  if (isShiftedDown || isShiftedAside) return { edits: [], height: 0, width: 0, warnings: [unclear] }

  const edits = cells.flat().flatMap(({ row, column, value }) => {
    // A column that nobody has filled in empties nothing.
    const isSet = row && column && value !== undefined && (lines.length < 2 || isFilled(fields.indexOf(column)))
    return isSet ? { row, column, value } : []
  })
  const beyond = hasPeople ? 0 : Math.max(0, lines.length - targets.length)
  const strangers = hasPeople ? lines.flatMap((line, n) => (targets[n] ? [] : line[nama] || line[nis] || [])) : []
  const unused = fields.flatMap((field, index) => {
    const label = heading[index] || `Kolom ${index + 1}`
    const isTaken = field && !(edits.length && isForeign(index))
    return isTaken || index < first || besides.has(detectGradeColumnType(label)) || !isFilled(index) ? [] : label
  })
  const warnings = [
    beyond && `${beyond} baris terakhir tidak ditempel: lembar ini tidak memiliki siswa sebanyak itu.`,
    strangers.length &&
      `${strangers.length} baris tidak ditempel karena NIS dan namanya tidak menunjuk satu siswa, atau siswanya tidak ada di lembar ini: ${firstOf(strangers)}.`,
    unused.length && `Kolom tidak ditempel: ${unused.join(', ')}. Agar ikut, beri judul seperti di lembar ini.`,
  ].filter((text) => typeof text === 'string')
  return {
    edits,
    height: new Set(edits.map(({ row }) => row)).size,
    width: fields.filter(Boolean).length,
    warnings: edits.length || warnings.length || lines.length < 2 ? warnings : [unclear],
  }
}

const unclear =
  'Tidak ada yang ditempel: tidak jelas nilai mana untuk siapa. Sertakan baris judul dan nama siswa, atau salin nilainya saja, tanpa nomor urut dan rata-rata.'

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

/** Running numbers before the scores, which are higher, or a mean behind them. A few days of absence are neither. */
function hasFigures(lines: string[][], first: number, startRow: number) {
  if (lines.length < 2) return false
  const isCounted = lines.every(({ [first]: number }, n) => [n + 1, startRow + n + 1].includes(Number(number)))
  return (
    hasMean(lines, first) ||
    (isCounted && lines.flat().some((cell) => Number.parseFloat(cell) > startRow + lines.length))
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
