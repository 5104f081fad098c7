/*
 * Pins down the savings rules by example, mostly at their edges: limits, unknown kinds, closed
 * categories and memos with technical marks. Accounts come from a shared fixture that takes the
 * kind, the balance and further fields.
 */
import { expect, test } from 'vitest'

import { account } from '@/cooperative/members/fixtures'

import {
  cleanTransactionMemo,
  formatCompactAmount,
  memberRows,
  orderSavingAccounts,
  savingShortLabel,
  sparklineOf,
  totalsOf,
  transactionProblem,
} from './rules'

test('interest is money in, and an unknown kind money out', () => {
  const movements = ['DEPOSIT', 'INTEREST', 'WITHDRAWAL', 'ADMIN_FEE', 'TAX'].map((type) => ({
    type,
    amount: 10,
    date: '',
  }))
  // Withdrawals are what the deposits leave of the whole: 50 less the 20 of `DEPOSIT` and
  // `INTEREST`.
  expect(totalsOf(movements)).toEqual({ deposits: 20, withdrawals: 30 })
})

// 999.999 is still below a million, so it is rounded in thousands and gives `1000k`, not `1jt`.
test.each([
  [999, '999'],
  [999_999, '1000k'],
  [2_500_000, '2.5jt'],
])('%i in short', (amount, short) => expect(formatCompactAmount(amount)).toBe(short))

// The mark of a cancelled movement must survive the cleaning; a memo made up of nothing but an id
// ends as a dash.
test.each([
  ['Setoran [idem:abc] [DIBATALKAN]', 'Setoran [DIBATALKAN]'],
  ['Belanja (IDEM:x) IDEM:12-ab', 'Belanja'],
  ['123e4567-e89b-12d3-a456-426614174000', '-'],
])('the memo "%s" shows as "%s"', (stored, shown) => expect(cleanTransactionMemo(stored)).toBe(shown))

// `WAJIB_POKOK` contains two known words and the first one in the table of names wins. `LEBARAN`
// contains none, so the name is used without its leading `simpanan`.
test.each([
  [account('WAJIB_POKOK'), 'Pokok'],
  [account('THR26'), 'Raya'],
  [account('LEBARAN', 0, { name: 'simpanan Hari Raya' }), 'Hari'],
])('short name, case %#', (one, name) => expect(savingShortLabel(one)).toBe(name))

// `RAYA` has no column of its own and counts in the total alone: 1 + 2 + 4 + 8 = 15.
test("a member's row holds each kind of savings in its own place", () => {
  const own = [account('WAJIB', 2), account('RAYA', 8), account('SUKARELA', 4), account('POKOK', 1)]
  expect(memberRows(own)).toMatchObject([
    { pokokAmount: 1, wajibAmount: 2, sukarelaAmount: 4, totalAmount: 15, primarySaving: own[2] },
  ])
})

test('accounts follow the listed order; a closed one stays only while it holds something', () => {
  const accounts = [
    account('B', 0, { order: 2 }),
    account('NONE'),
    account('A', 0, { order: 9 }),
    account('GONE'),
    account('KEPT', 5),
  ]
  // Category `a` matches account `A` in spite of the case, and its order 1 replaces the account's
  // 9, which puts it before `B`. `GONE` is closed and empty, so it drops out, while `KEPT` stays
  // for its 5.
  const listed = [
    { id: '1', code: 'a', name: 'A', order: 1 },
    { id: '2', code: 'GONE', name: 'Gone', isActive: false },
    { id: '3', code: 'KEPT', name: 'Kept', isActive: false },
  ]
  expect(orderSavingAccounts(accounts, listed).map(({ type }) => type)).toEqual(['A', 'B', 'KEPT', 'NONE'])
})

// The minimum is checked before the balance, and taking out exactly the whole balance is allowed.
test.each([
  [null, 'Jumlah nominal setor/tarik minimum adalah Rp 1.000'],
  [999, 'Jumlah nominal setor/tarik minimum adalah Rp 1.000'],
  [5000, undefined],
  [5001, 'Saldo tidak mencukupi. Saldo saat ini: Rp 5.000'],
])('withdrawing %s of 5000', (amount, problem) => {
  expect(transactionProblem(account('SUKARELA', 5000), 'WITHDRAWAL', amount)).toBe(problem)
})

// The change is the last amount less the first, so a single point has none and reads as empty
// text.
test.each([
  [[7], ''],
  [[250_000, 0], '250.000'],
  [[2_500_000, 0], '-2.5 Jt'],
])('a trend of %j reads "%s"', (amounts, text) => {
  expect(sparklineOf(amounts.map((amount) => ({ amount }))).changeText).toBe(text)
})
