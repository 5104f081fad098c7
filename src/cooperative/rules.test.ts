/*
 * Checks the wording of amounts and dates and the span shown for a fiscal year. The expected texts
 * fix the edge cases: zero, signs, fractions, unreadable input and the switch from words to
 * digits.
 */
import { expect, test } from 'vitest'

import { shownSpan, type ShuPeriod } from '@/cooperative/shu/rules'

import {
  formatCoopCompactRupiah,
  formatCoopDocDate,
  formatCoopDocDateTime,
  formatLedgerRupiah,
  terbilang,
} from './rules'

// 12.9 is cut to twelve, not rounded, and -250 loses its sign. 110 and 1000 cover the joined forms
// 'Seratus' and 'Seribu'.
test.each([
  [0, ''],
  [12.9, 'Dua Belas'],
  [110, 'Seratus Sepuluh'],
  [-250, 'Dua Ratus Lima Puluh'],
  [1000, 'Seribu'],
  [100_000, 'Seratus Ribu'],
  [21_511_000, 'Dua Puluh Satu Juta Lima Ratus Sebelas Ribu'],
  [1e9, '1000000000'],
])('%d in words', (amount, words) => expect(terbilang(amount)).toBe(words))

test.each([
  ['x', 'Rp 0', 'Rp 0'],
  [-1250, '-Rp 1.250', 'Rp -1.250'],
  [999_999.6, 'Rp 1.000.000', 'Rp 1.000.000'],
  ['12345678', 'Rp 12,35 Jt', 'Rp 12.345.678'],
  [-2e9, '-Rp 2,0 M', 'Rp -2.000.000.000'],
])('%s on a dashboard and in a ledger', (amount, compact, ledger) => {
  // The two formats differ in the place of the minus and in shortening. 999999.6 lies below a
  // million, so the dashboard rounds it in full rather than writing Jt.
  expect([formatCoopCompactRupiah(amount), formatLedgerRupiah(amount)]).toEqual([compact, ledger])
})

// 23:07 UTC is expected as 06:07 on the next day, so the clock must run seven hours ahead.
test("documents are dated by the school's clock", () => {
  expect(formatCoopDocDateTime('2024-03-04T23:07:00Z')).toBe('05 Maret 2024 06:07')
  expect(['2024-03-05', 'kemarin', null].map(formatCoopDocDate)).toEqual(['05 Maret 2024', '-', '-'])
})

test('the newest fiscal year goes on until the next one is made', () => {
  const year = (n: number) => ({ id: `${n}`, year: n, startDate: `${n}-01-01`, endDate: `${n}-12-31` }) as ShuPeriod
  // Gives the shown end of each year listed. Alone, 2026 has an empty end; once 2027 exists, it
  // closes on its own 31 December.
  const ends = (...years: number[]) => years.map((n) => shownSpan(years.map(year), `${n}`)?.endDate)
  expect([ends(2026), ends(2027, 2026)]).toEqual([[''], ['', '2026-12-31']])
})
