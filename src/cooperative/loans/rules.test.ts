/*
 * Pins the arithmetic and the day limits of the loan rules with small tables of cases, each laid
 * over a shared fixture loan. Days are passed in where lateness matters, so those results do not
 * hang on the clock.
 */
import { expect, test } from 'vitest'

import { loan } from '@/cooperative/members/fixtures'

import {
  billedInstallments,
  disbursementOf,
  isOverdue,
  loanDocumentNumber,
  monthlyInstallment,
  PRESET_REJECTION_REASONS,
  rejectionText,
  savingsRatio,
} from './rules'

// The rows fit a loan of 1,200,000 at 2 % over 12 months: 100,000 + 24,000. A given total is just
// divided, 1,500,000 / 12, and a duration of 0 counts as one month.
test.each([
  [{}, 124_000],
  [{ totalAmount: 1_500_000 }, 125_000],
  [{ duration: 0 }, 1_224_000],
])('without a schedule, the contract of %o names %i a month', (more, amount) => {
  expect(monthlyInstallment(loan(more))).toBe(amount)
})

// The band follows the rounded percentage: 99.9999 becomes 100 and so 'Aman'.
test.each([
  [0, 0, 'Tinggi'],
  [500_000, 50, 'Sedang'],
  [999_999, 100, 'Aman'],
])('savings of %i against a million', (totalSavings, percent, band) => {
  expect(savingsRatio(loan({ amount: 1_000_000, member: { totalSavings } }))).toEqual({ percent, band })
})

// Both unpaid instalments share the due date. The first is billed whatever its date, the second
// from its due day on.
test.each([
  ['2026-12-26', true, 2],
  ['2026-12-27', false, 2],
  ['2026-12-28', false, 1],
])('an instalment due on %s is overdue the day after: %s, and %i are billed', (dueDate, isLate, billed) => {
  const first = { id: 'a', dueDate: '2026-11-27', status: 'PAID' }
  const next = [dueDate, dueDate].map((date, place) => ({ id: `${place}`, dueDate: date, status: 'UNPAID' }))
  const running = loan({ status: 'APPROVED', installments: [...next, first] as never })
  expect(isOverdue(running, '2026-12-27')).toBe(isLate)
  expect(billedInstallments(running, '2026-12-27')).toHaveLength(billed)
})

// 1.5 % of 1,000,100 is 15,001.5.
test("the fee is rounded halves up, and a document's year is the school's", () => {
  expect(disbursementOf(1_000_100)).toEqual({ fee: 15_002, net: 985_098 })
  expect(loanDocumentNumber('SPK', loan())).toBe('SPK/K7XQ2M9A/2026')
})

test.each([
  [1, ' Tambah dulu ', 'Saldo Simpanan Tidak Mencukupi — Tambah dulu'],
  [5, ' Baru bekerja ', 'Baru bekerja'],
  [5, '  ', ''],
])('reason %i with the note "%s"', (place, note, text) => {
  expect(rejectionText(PRESET_REJECTION_REASONS[place]!, note)).toBe(text)
})
