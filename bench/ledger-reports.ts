import {
  balanceSheet,
  cashFlow,
  generalLedger,
  incomeStatement,
  trialBalance,
} from '../school/cooperative/books/statements.ts'
import { defaultChart } from '../school/cooperative/chart.ts'
import { credit, debit, entry, type Reader, type Span } from '../school/cooperative/ledger.ts'
import { addDays } from '../school/engine/clock.ts'
import type { Benchmark } from './harness/measure.ts'

const chart = defaultChart()

/** A year of so many lines, booked in the order of their days. */
function yearOf(lines: number) {
  const others = chart.filter(({ isHeader }) => !isHeader).slice(2)
  const journal = Array.from({ length: lines / 2 }, (_, n) => {
    const sides = ['1010', others[n % others.length]!.code]
    const [debited, credited] = n % 3 ? sides : sides.toReversed()
    const date = addDays('2026-01-01', Math.floor((n * 730) / lines))
    const amount = 1000 + (n % 100) * 500
    return entry(`POS-${n}`, date, [debit(debited!, amount), credit(credited!, amount)], 'Penjualan')
  })
  const kinds: Record<string, object[]> = { 'cooperative/account': chart, 'cooperative/journal': journal }
  return { find: (kind: string) => kinds[kind] ?? [] } as unknown as Reader
}

const span = { from: '2026-02-01', to: '2026-12-31' }

function cashLedger(records: Reader, days: Span) {
  const { total, rowsOf } = generalLedger(records, chart[1]!, days)
  return rowsOf(total - 25, 25)
}

/**
 * The time of all five reports over books of so many lines. Small books come as several, so that both sides work
 * equally long through equally much memory: one alone would stay in the processor's cache and never be interrupted.
 */
function reportsOver(lines: number) {
  const books = Array.from({ length: 50_000 / lines }, () => yearOf(lines))
  return () => {
    const start = performance.now()
    for (const report of [trialBalance, incomeStatement, balanceSheet, cashFlow, cashLedger]) {
      for (const records of books) report(records, span)
    }
    return { milliseconds: (performance.now() - start) / books.length }
  }
}

export default {
  title: "The cooperative's reports over 50,000 ledger lines",
  goal: 12,
  against: 'the same over 5,000',
  runs: 21,
  ours: () => reportsOver(50_000),
  reference: () => reportsOver(5000),
} satisfies Benchmark
