/*
 * Checks the rules of products together with those of purchases, reports and vouchers that the
 * store relies on. Most cases sit on either side of a boundary, so an off-by-one change shows up
 * here.
 */
import { expect, test } from 'vitest'

import { blankPurchase, EMPTY_SUPPLIER_FORM, stockInRequest } from '@/cooperative/purchases/rules'
import { periodOf, printSubtitle } from '@/cooperative/reports/rules'
import { isExpired } from '@/cooperative/vouchers/rules'

import { splitMovementTimestamp, markupOf, markupText, needsRestocking, stockState } from './rules'

// 5 is still low and 6 is enough when no minimum is given. A product that keeps no stock is enough
// even at 0.
test.each([
  [0, true, 'out'],
  [5, true, 'low'],
  [6, true, 'enough'],
  [0, false, 'enough'],
])('a stock of %i (kept: %s) is %s', (stock, useStock, state) => {
  expect(stockState({ stock, useStock })).toBe(state)
})

// Reaching the minimum of 10 already counts, not only falling below it.
test('a product is ordered again at its minimum', () => {
  const stocked = (stock: number) => needsRestocking({ stock, useStock: true, minStock: 10 })
  expect([10, 11].map(stocked)).toEqual([true, false])
})

// The markup is measured against cost: (4000 - 3000) / 3000 rounds to +33%. A cost of 0 gives 0%
// rather than a division by zero.
test.each([
  [0, 5000, '0%'],
  [10_000, 8000, '-20%'],
  [3000, 4000, '+33%'],
])('bought at %i and sold at %i is %s', (costPrice, price, text) => {
  expect(markupText(markupOf({ costPrice, price }))).toBe(text)
})

// A known supplier's id wins over the typed name. An unknown id is kept, with the typed name
// trimmed.
test.each([
  [{}, { supplier: 'Supplier Umum', supplierId: undefined }],
  [
    { supplier: 'lain', supplierId: 'a' },
    { supplier: 'CV Sinar', supplierId: 'a' },
  ],
  [
    { supplier: ' Lama ', supplierId: 'gone' },
    { supplier: 'Lama', supplierId: 'gone' },
  ],
])('a receipt with %o is sent as %o', (typed, sent) => {
  const known = { ...EMPTY_SUPPLIER_FORM, id: 'a', name: 'CV Sinar', isActive: true, totalPurchases: 0, totalValue: 0 }
  expect(stockInRequest({ ...blankPurchase, ...typed }, [known])).toMatchObject(sent)
})

// An open start reads 'Awal', and the stock report leaves out the period even when a date is set.
test.each([
  ['stock', 'Semua Kategori • Filter: Stok Rendah/Habis • Dicetak: kini'],
  ['purchases', 'Periode: Awal s/d 05 Jan 2026 • Dicetak: kini'],
] as const)('the %s report says what it is narrowed to', (kind, subtitle) => {
  const filter = { categoryFilter: 'ALL', lowStockOnly: true, startDate: '', endDate: '2026-01-05', supplierFilter: '' }
  expect(printSubtitle(kind, filter, 'kini')).toBe(subtitle)
})

// Today is one of the seven days: 26 February to 4 March, both included.
test.each([
  ['7DAYS', '2026-02-26'],
  ['THIS_MONTH', '2026-03-01'],
] as const)('the sales of %s begin on %s', (preset, startDate) => {
  const custom = { startDate: '', endDate: '' }
  expect(periodOf(preset, '2026-03-04', custom)).toEqual({ startDate, endDate: '2026-03-04' })
})

test('a voucher works through its last day', () => {
  const voucher = { validUntil: '2026-01-05' }
  expect(['2026-01-05', '2026-01-06'].map((today) => isExpired(voucher, today))).toEqual([false, true])
})

test('a movement is timed to the millisecond', () => {
  expect(splitMovementTimestamp('2026-03-03T07:05:09.045')).toEqual({
    time: '07:05:09.045',
    day: '3',
    monthYear: 'Mar 2026',
  })
})
