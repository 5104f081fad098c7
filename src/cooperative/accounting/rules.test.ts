/*
 * Checks how journal references and descriptions are shown, and how payroll deductions are
 * filtered, summed and compared. The two payroll members are shared by the last three groups, and
 * the recap is tested through the finished sheet, so its layout is covered as well.
 */
import { expect, test } from 'vitest'

import { payrollSheet } from './payrollSheet'
import {
  changedSince,
  describeJournalReference,
  filterPayroll,
  splitJournalDescription,
  type PayrollDeductionRow,
} from './rules'

const id = '3f2a9c1e-77aa-4bbb-8ccc-0123456789ab'

test.each([
  ['  BKK-0001 ', 'BKK-0001', 'VOUCHER'],
  [`LN-DISB-${id}`, 'CAIR-3F2A9C1E', 'LOAN'],
  ['SAV-INIT-ab12-cd34-ef56', 'AWAL-AB12CD34', 'SAVING'],
  [`SAV-${id}`, 'SIMP-3F2A9C1E', 'SAVING'],
  [`BKK-BELI-${id}`, 'BKK-BELI-3F2A9C1E', 'VOUCHER'],
  [`STOK-${id}`, 'STOK-3F2A9C1E', 'GENERAL'],
  [' ', '-', 'GENERAL'],
])('the reference %s', (reference, label, category) => {
  expect(describeJournalReference(reference)).toMatchObject({ label, category })
})

test.each([
  ['deposit - simpanan wajib', { title: 'Setoran simpanan wajib' }],
  ['[bkk]\nListrik Oktober', { tag: 'Kas Keluar', colour: 'rose', title: 'Listrik Oktober' }],
  ['[AJP]', { tag: 'Penyesuaian', colour: 'amber', title: 'Penyesuaian' }],
  ['[Lain] dua\nbaris', { title: '[Lain] dua\nbaris' }],
  ['', { title: '-' }],
])('the description %j', (description, parts) => expect(splitJournalDescription(description)).toEqual(parts))

/**
 * Ani has no member type and Budi no `RAYA` saving or instalment number, so the defaults are
 * exercised too.
 */
const rows: PayrollDeductionRow[] = [
  { memberNo: 'K-01', name: 'Ani', savings: { WAJIB: 20, RAYA: 5 }, loan: { installmentNo: 3, pokok: 100, jasa: 10 } },
  { memberNo: 'K-02', name: 'Budi S', memberType: 'umum', savings: { WAJIB: 20 }, loan: { pokok: 0, jasa: 0 } },
]

// Ani counts as a teacher for want of a type. `ALL` is no known type and so excludes nobody. The
// blank in "i " counts: it is found in "Budi S" but not in "Ani".
test.each([
  ['TEACHER', '', ['Ani']],
  ['GENERAL', ' ', ['Budi S']],
  ['ALL', '01', ['Ani']],
  ['ALL', 'i ', ['Budi S']],
])('deductions of the type %s with %j', (type, search, names) => {
  expect(filterPayroll(rows, type, search).map(({ name }) => name)).toEqual(names)
})

test('the recap adds up the chosen columns only', () => {
  const savingCategories = [
    { code: 'WAJIB', name: 'Simpanan Wajib' },
    { code: 'RAYA', name: 'Simpanan Hari Raya' },
  ]
  const lines = (showLoans: boolean) =>
    payrollSheet(rows, { savingCategories, visibleColumns: { RAYA: true }, showLoans }, 'Kop', 'Mei 2026')
      .rows.slice(5)
      .map(({ values }) => values)
  // `WAJIB` is not chosen, so Ani's total is 5 + 100 + 10 = 115. Budi's zero amounts become empty
  // cells, but his total stays 0.
  expect(lines(true)).toEqual([
    [null, null, 'HARI RAYA', 'KE-', 'POKOK', 'JASA', null],
    [1, 'ANI', 5, 3, 100, 10, 115],
    [2, 'BUDI S', null, null, null, null, 0],
    ['JUMLAH', null, 5, null, 100, 10, 115],
  ])
  expect(lines(false).at(-1)).toEqual(['JUMLAH', null, 5, 5])
})

test('whose deduction has changed since the list was printed, in the shown columns', () => {
  const [ani, budi] = rows as [PayrollDeductionRow, PayrollDeductionRow]
  const columns = {
    savingCategories: [{ code: 'WAJIB', name: 'Wajib' }],
    visibleColumns: { WAJIB: true },
    showLoans: false,
  }
  // Ani's `RAYA` rises from 5 to 9, but that column is not shown. Budi is gone from the new list,
  // which counts as 0.
  const now = [{ ...ani, savings: { WAJIB: 20, RAYA: 9 }, loan: { pokok: 0, jasa: 0 } }]
  expect(changedSince([ani, budi], now, columns)).toEqual([{ name: 'Budi S', before: 20, now: 0 }])
  // With loans shown Ani differs as well: 20 + 100 + 10 = 130 before, 20 now.
  expect(changedSince([ani, budi], now, { ...columns, showLoans: true })).toHaveLength(2)
})
