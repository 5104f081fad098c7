// What a single cell of a block from a spreadsheet holds, and what a column of them.
import { cleanExcelCell, cleanIdCell, stripLeadingZeros } from '@/students/compare/rules'

/** What a spreadsheet shows for a mean of nothing, or for whom it has not found. */
export const isErrorCell = (cell: string) => /^(#[A-Z/0]+[!?]?|Err:\d+)$/.test(cell)

export const isNumberCell = (cell: string) => /^[+-]?(\d+[.,]?\d*|[.,]\d+)$/.test(cell)

/** What some lists call a score behind it: "B", "SB" or "TT". It is no description. */
export const isPredicateCell = (cell: string) => /^[a-z]{1,2}[+-]?$/i.test(cell)

/** Online forms write a score with its maximum: `16 / 20`. */
export const scoreOfMaximum = (cell: string) =>
  cell.replace(/^(\d{1,3}(?:[.,]\d+)?) \/ ([1-9]\d{0,2})$/, (_, score: string, most: string) =>
    String(Math.round((Number(score.replace(',', '.')) * 1000) / Number(most)) / 10),
  )

/** A value outside the range stays as it is: the sheet marks it, and does not save it. */
export function parseGradeCell(text: string | null | undefined) {
  const cell = cleanExcelCell(text)
  return isNumberCell(cell) ? Math.round(Number(cell.replace(',', '.')) * 10) / 10 : null
}

export const numberKey = (text?: string | null) => (/\d/.test(text ?? '') ? stripLeadingZeros(cleanIdCell(text)) : '')

export type Kind = 'blank' | 'score' | 'letter' | 'person' | 'text'

/** A NISN, or `2425.10.001`. No score is as long. */
export const isLongNumber = /^(\d{4,}|\d+\.\d+\.\d+)$/
/** The sex or the class. */
const isPersonal = /^(l|p|lk|pr|(x|xi|xii|vii|viii|ix|1[0-2]|[7-9])[ .-].*[a-z].*)$/i

export function kindOf(cells: string[]): Kind {
  const filled = cells.filter((cell) => cell && cell !== '-' && !isErrorCell(cell))
  if (!filled.length) return 'blank'
  if (filled.every((cell) => isPersonal.test(cell) || isLongNumber.test(cell))) return 'person'
  if (filled.every(isPredicateCell)) return 'letter'
  const scores = filled.filter((cell) => isNumberCell(cell) || isPredicateCell(cell)).length
  return scores * 2 > filled.length ? 'score' : 'text'
}
