import type { NilaiRapor } from '@/grades/rules'

import { detectGradeColumnType, isHeaderLine, isNumberCell, parseGradeCell } from './pastedSheet'
import { GRID_FIELDS, type CellEdit, type EntryMode } from './sheetRows'

type Start = { row: number; column: number }

const isScoreCell = (cell = '') => cell === '' || cell === '-' || isNumberCell(cell)

/** Where the cells of a block that was copied from a spreadsheet land in the sheet. */
export function placeBlock(block: string[][], start: Start, rows: NilaiRapor[], mode: EntryMode) {
  const fields = GRID_FIELDS[mode]
  let lines = block.map((cells) => cells.map((cell) => cell.trim()))
  while (lines.length && !lines.at(-1)!.some(Boolean)) lines.pop()

  const heading = lines[0] && isHeading(lines[0], fields[start.column] === 'deskripsi_cp') ? lines.shift() : undefined
  const hasIdentity = start.column === 0 && lines.some((cells) => beginsWithStudent(cells, mode))
  const named = hasIdentity && rowsByNis(lines, rows)
  const targets = named || rows.slice(start.row)
  const isUnmatched = hasIdentity && !named && lines.some(([, nis], place) => nis && nis !== targets[place]?.nis)
  const skip = hasIdentity ? 3 : 0
  // A line that ends after its name has no scores: its running number is none.
  lines = lines.map((cells) => cells.slice(skip))

  const derived = mode === 'sumatif' ? derivedColumns(lines, heading?.slice(skip), start, hasIdentity) : []
  const edits: CellEdit[] = []
  let width = 0
  for (const [place, cells] of lines.entries()) {
    const row = targets[place]?.siswa_id
    for (const [offset, cell] of cells.filter((_, index) => !derived.includes(index)).entries()) {
      const column = fields[start.column + offset]
      if (!row || !column) break
      width = Math.max(width, offset + 1)
      if (column === 'deskripsi_cp') edits.push({ row, column, value: cell.replace(/\s*\n\s*/g, ' ') })
      else if (isScoreCell(cell)) edits.push({ row, column, value: String(parseGradeCell(cell) ?? '') })
    }
  }
  return { edits, isUnmatched, width, height: new Set(edits.map(({ row }) => row)).size }
}

/** A competence text may well hold the words of a heading, so there only the heading's own count. */
function isHeading(cells: string[], isTextColumn: boolean) {
  const [first = ''] = cells
  if (isTextColumn) return /^(cp|capaian kompetensi( \(cp\))?|deskripsi( rapor)?)$/i.test(first)
  return !isScoreCell(first) && !cells.some(isNumberCell) && isHeaderLine(cells)
}

/** Number, NIS and name, then scores. */
function beginsWithStudent(cells: string[], mode: EntryMode) {
  const [, , name = '', score] = cells
  return cells.length >= (mode === 'sumatif' ? 6 : 4) && name.length > 2 && !isNumberCell(name) && isScoreCell(score)
}

/** Each line's row by its NIS. A line of somebody who is not in the sheet has none; a block without any NIS of it goes in order. */
function rowsByNis(lines: string[][], rows: NilaiRapor[]) {
  const named = lines.map(([, nis]) => rows.filter((row) => row.nis === nis))
  const isClear = named.some(({ length }) => length === 1) && named.every(({ length }) => length < 2)
  return isClear && named.map(([row]) => row)
}

/** The mean and the report value of the sheet's own copy, which are worked out and have no cell to go to. */
function derivedColumns(lines: string[][], heading: string[] | undefined, start: Start, hasIdentity: boolean) {
  if (heading) {
    const types = heading.map((cell) => detectGradeColumnType(cell))
    return types.flatMap((type, index) => (type === 'RATA2' || type === 'NILAI_RAPOR' ? index : []))
  }
  const width = Math.max(...lines.map(({ length }) => length))
  const isOwnWidth = start.column === 0 && (width === 8 || (hasIdentity && width === 7))
  return isOwnWidth && lines.every((cells) => cells.slice(4, 7).every((cell) => isScoreCell(cell))) ? [4, 6] : []
}
