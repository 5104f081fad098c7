/*
 * Shows the income statement, balance sheet and cash flow of a cooperative for a chosen period.
 * The three report components hand a live query to ReportCard together with a function that turns
 * the loaded record into flat lines, so the drawing stays in the card. Sections go through
 * linesOf, and the closing totals are appended after them. Imbalance compares two sums and is
 * shared with the trial balance.
 */
import { formatCoopDocDate, formatLedgerRupiah } from '@/cooperative/rules'
import { useLiveQuery } from '@/core/live'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { unhurried } from './journalCells'
import { bookQueries } from './queries'
import { ReportCard, type ReportLine } from './ReportCard'
import type { ReportPeriod, StatementSection } from './rules'

type Props = { period: ReportPeriod }

const head = ['Uraian', 'Jumlah']

const spanLabel = ({ from, to }: ReportPeriod) => `${formatCoopDocDate(from)} s.d. ${formatCoopDocDate(to)}`

const total = (text: string, amount: number): ReportLine => ({ text, amounts: [amount], look: 'total' })

/**
 * A section with two rows becomes four lines: a heading without amounts, the two rows and a
 * subtotal. The subtotal is the section's own figure, not a sum made here.
 */
const linesOf = (sections: StatementSection[]) =>
  sections.flatMap((section): ReportLine[] => [
    { text: section.title, amounts: [], look: 'heading' },
    ...section.rows.map(({ code, name, amount }) => ({ text: `${code} ${name}`.trim(), amounts: [amount] })),
    total(`Jumlah ${section.title}`, section.total),
  ])

/**
 * The sections may be missing from the answer; two total lines then take their place. The surplus
 * is worked out here: 900,000 less 250,000 gives 650,000.
 */
export const IncomeStatementReport = ({ period }: Props) => (
  <ReportCard
    title="Laporan Laba Rugi"
    periodLabel={spanLabel(period)}
    query={useLiveQuery(bookQueries.incomeStatement(period), unhurried)}
    head={head}
    lines={({ sections, summary: { totalRevenue, totalExpense } }) => [
      ...(sections
        ? linesOf(sections)
        : [total('Jumlah Pendapatan', totalRevenue), total('Jumlah Beban', totalExpense)]),
      total('Sisa Hasil Usaha (SHU)', totalRevenue - totalExpense),
    ]}
  />
)

export function BalanceSheetReport({ period }: Props) {
  // A balance sheet is a position on one day, so the period's start plays no part.
  const query = useLiveQuery(bookQueries.balanceSheet(period.to), unhurried)
  // Undefined until the record has loaded, which keeps the notice out until then.
  const sums = query.data?.summary
  return (
    <ReportCard
      title="Laporan Neraca"
      periodLabel={`Per ${formatCoopDocDate(period.to)}`}
      query={query}
      head={head}
      notice={sums && <Imbalance left={sums.totalAssets} right={sums.totalLiabilitiesAndEquity} />}
      lines={({ sections, summary }) => [
        ...linesOf(sections),
        total('Jumlah Kewajiban & Ekuitas', summary.totalLiabilitiesAndEquity),
      ]}
    />
  )
}

export const CashFlowStatementReport = ({ period }: Props) => (
  <ReportCard
    title="Laporan Arus Kas"
    periodLabel={spanLabel(period)}
    query={useLiveQuery(bookQueries.cashFlow(period), unhurried)}
    head={head}
    lines={({ sections, summary }) => [
      ...linesOf(sections),
      total('Kenaikan (Penurunan) Kas Bersih', summary.netChange),
      { text: 'Kas & Bank Awal Periode', amounts: [summary.openingCash] },
      total('Kas & Bank Akhir Periode', summary.closingCash),
    ]}
  />
)

/** Says nothing while the two sides agree. */
export const Imbalance = ({ left, right }: { left: number; right: number }) =>
  Math.abs(left - right) >= 0.5 && (
    <AppAlert variant="destructive">
      Tidak seimbang: kedua sisi berselisih {formatLedgerRupiah(Math.abs(left - right))}.
    </AppAlert>
  )
