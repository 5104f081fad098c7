import {
  balanceSheet,
  cashFlow,
  generalLedger,
  incomeStatement,
  trialBalance,
} from '../school/cooperative/books/statements.ts'
import { defaultChart } from '../school/cooperative/chart.ts'
import { credit, debit, entry, type Reader } from '../school/cooperative/ledger.ts'
import { addDays } from '../school/engine/clock.ts'
import type { Benchmark } from './harness/measure.ts'

/** All five reports over a year of so many lines, booked in the order of their days. */
function reportsOver(lines: number) {
  const chart = defaultChart()
  const others = chart.filter(({ isHeader }) => !isHeader).slice(2)
  const journal = Array.from({ length: lines / 2 }, (_, n) => {
    const sides = ['1010', others[n % others.length]!.code]
    const [debited, credited] = n % 3 ? sides : sides.toReversed()
    const date = addDays('2026-01-01', Math.floor((n * 730) / lines))
    const amount = 1000 + (n % 100) * 500
    return entry(`POS-${n}`, date, [debit(debited!, amount), credit(credited!, amount)], 'Penjualan')
  })
  const kinds: Record<string, object[]> = { 'cooperative/account': chart, 'cooperative/journal': journal }
  const records = { find: (kind: string) => [...(kinds[kind] ?? [])] } as unknown as Reader
  const span = { from: '2026-02-01', to: '2026-12-31' }
  return () => {
    for (const report of [trialBalance, incomeStatement, balanceSheet, cashFlow]) report(records, span)
    generalLedger(records, chart[1]!, span)
  }
}

export default {
  title: "The cooperative's reports over 50,000 ledger lines",
  goal: 12,
  against: 'the same over 5,000',
  ours: () => reportsOver(50_000),
  reference: () => reportsOver(5000),
} satisfies Benchmark
