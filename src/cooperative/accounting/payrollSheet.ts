/*
 * Turns a month's payroll deductions into one worksheet. The amounts and sums come ready from
 * `payrollRecap`; the code here only places them, as four title rows, a heading of two rows, one
 * row per member and a row of sums. Widths, merges, headings and values must list their columns in
 * the same order: number, name, categories, loan, total.
 */
import type { CellStyle, WorkbookSheet } from '@/print/xlsx/workbook'

import { categoryHeading, payrollRecap, type PayrollColumns, type PayrollDeductionRow } from './rules'

const heading: CellStyle = { bold: true, align: 'center', isMiddle: true }

/** The recap for the payroll office. */
export function payrollSheet(
  data: PayrollDeductionRow[],
  columns: PayrollColumns,
  cooperative: string,
  month: string,
): WorkbookSheet {
  const { categories, rows, sums } = payrollRecap(data, columns)
  // Passes its cells on, or none when loans are hidden. Each row, the widths and the merges go
  // through it, so the three loan columns come and go together.
  const loan = <Value>(...cells: Value[]) => (columns.showLoans ? cells : [])
  const widths = [6, 30, ...categories.map(() => 15), ...loan(6, 15, 15), 18]
  const titles = ['REKAPITULASI POTONGAN GAJI ANGGOTA KOPERASI', cooperative, `BULAN: ${month}`, '']
  // Rows and columns count from 0 in the merges, so after four titles the heading starts at row 4.
  const top = titles.length
  const across = (startCol: number, count: number) => ({
    startRow: top,
    endRow: top,
    startCol,
    endCol: startCol + count - 1,
  })
  const down = (col: number) => ({ startRow: top, endRow: top + 1, startCol: col, endCol: col })
  // A merged range shows its first cell, so the other categories get null here.
  const savingsHead = categories.map((_, place) => (place ? null : 'SIMPANAN'))
  const savingsNames = categories.map((category) => categoryHeading(category).toUpperCase())

  return {
    name: 'Potongan Gaji',
    columns: widths.map((width) => ({ width })),
    frozenRows: top + 2,
    merges: [
      across(2, categories.length),
      ...loan(across(2 + categories.length, 3)),
      ...[0, 1, widths.length - 1].map(down),
    ],
    rows: [
      ...titles.map((title) => ({ values: [title.toUpperCase() || null], style: { bold: true } })),
      {
        values: ['NO', 'NAMA ANGGOTA', ...savingsHead, ...loan('PINJAMAN ANGSURAN', null, null), 'JUMLAH'],
        style: heading,
      },
      { values: [null, null, ...savingsNames, ...loan('KE-', 'POKOK', 'JASA'), null], style: heading },
      ...rows.map(({ no, name, amounts, loan: { installmentNo, pokok, jasa }, total }) => ({
        values: [
          no,
          name.toUpperCase(),
          ...[...amounts, ...loan(installmentNo, pokok, jasa)].map((value) => value || null),
          total,
        ],
      })),
      {
        values: ['JUMLAH', null, ...sums.amounts, ...loan(null, sums.pokok, sums.jasa), sums.total],
        style: { bold: true },
      },
    ],
  }
}
