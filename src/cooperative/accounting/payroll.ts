import { MONTH_NAMES } from '@/core/dates'
import { mentionsAsTyped } from '@/core/search'

/** What is taken from one member's pay in a month. */
export type PayrollDeductionRow = {
  memberNo: string
  name: string
  memberType?: string | null
  /** By the code of the saving category. */
  savings: Record<string, number>
  loan: { installmentNo?: number | null; pokok: number; jasa: number }
}

export type PayrollCategory = { code: string; name: string }

export type PayrollMonth = {
  rows: PayrollDeductionRow[]
  savingCategories: PayrollCategory[]
  isPosted: boolean
  /** The list that the pay office was given: what it deducts, whatever is posted. */
  printed?: { rows: PayrollDeductionRow[]; at: string } | null
}

export type PayrollColumns = {
  savingCategories: PayrollCategory[]
  visibleColumns: Record<string, boolean>
  showLoans: boolean
}

export const categoryHeading = ({ name }: PayrollCategory) => name.replace('Simpanan', '').trim()

export const payrollMonthName = (month: number) => MONTH_NAMES[month - 1] ?? 'Januari'

/** The amounts of the chosen columns and their sums: the same on screen, on paper and in the spreadsheet. */
export function payrollRecap(
  data: PayrollDeductionRow[],
  { savingCategories, visibleColumns, showLoans }: PayrollColumns,
) {
  const categories = savingCategories.filter(({ code }) => visibleColumns[code])
  const rows = data.map((row, place) => {
    const amounts = categories.map(({ code }) => row.savings[code] ?? 0)
    return { ...row, no: place + 1, amounts, total: sum(amounts) + (showLoans ? row.loan.pokok + row.loan.jasa : 0) }
  })
  const sums = {
    amounts: categories.map((_, column) => sum(rows.map(({ amounts }) => amounts[column]!))),
    pokok: sum(rows.map(({ loan }) => loan.pokok)),
    jasa: sum(rows.map(({ loan }) => loan.jasa)),
    total: sum(rows.map(({ total }) => total)),
  }
  return { categories, rows, sums }
}

/** Whose deduction is no longer what the pay office was told. */
export function changedSince(printed: PayrollDeductionRow[], rows: PayrollDeductionRow[], columns: PayrollColumns) {
  const totals = (data: PayrollDeductionRow[]) =>
    new Map(payrollRecap(data, columns).rows.map(({ memberNo, total }) => [memberNo, total]))
  const [before, now] = [totals(printed), totals(rows)]
  const names = new Map([...printed, ...rows].map(({ memberNo, name }) => [memberNo, name]))
  return Array.from(names, ([memberNo, name]) => ({
    name,
    before: before.get(memberNo) ?? 0,
    now: now.get(memberNo) ?? 0,
  })).filter((one) => one.before !== one.now)
}

const sum = (amounts: number[]) => amounts.reduce((total, amount) => total + amount, 0)

const memberTypes: Record<string, string[]> = {
  TEACHER: ['TEACHER', 'STAFF', 'GURU'],
  STUDENT: ['STUDENT', 'SISWA'],
  GENERAL: ['GENERAL', 'EXTERNAL', 'UMUM'],
}

export const filterPayroll = (rows: PayrollDeductionRow[], type: string, search: string) =>
  rows.filter(
    ({ memberType, name, memberNo }) =>
      (memberTypes[type]?.includes((memberType || 'TEACHER').toUpperCase()) ?? true) &&
      mentionsAsTyped(search, name, memberNo),
  )
