/*
 * Shows the movements of one account over the given period, with opening and closing figures above
 * the table. The chosen account and the page sit in a filter together with the period, and that
 * filter drives the ledger query, which returns both the lines and their summary. If the ledger
 * fails and the chart proves empty, a notice with a link to the chart replaces the whole view.
 */
import { useQuery } from '@tanstack/react-query'
import { BookOpen } from 'lucide-react'
import { Link } from 'react-router'

import { formatLedgerRupiah } from '@/cooperative/rules'
import { useLiveQuery } from '@/core/live'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Notice } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'
import { PageFigures } from '@/ui/frame/PageParts'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { amountOrDash, entryColumns, EntryCard, figures, unhurried } from './journalCells'
import { accountQueries, bookQueries } from './queries'
import { STANDARD_ACCOUNT_OPTIONS, type LedgerEntry, type ReportPeriod } from './rules'
import { useAccountChoice } from './useAccountChoice'
import { usePeriodFilter } from './usePeriodFilter'

/**
 * The const assertion keeps the alignment as the literal 'right' when this is spread into the
 * columns; a plain string would be too wide for a typed column.
 */
const amount = { align: 'right', className: figures } as const

const columns: TableColumn<LedgerEntry>[] = [
  ...entryColumns,
  { key: 'debit', label: 'Debit', ...amount, render: amountOrDash },
  { key: 'credit', label: 'Kredit', ...amount, render: amountOrDash },
  {
    key: 'runningBalance',
    label: 'Saldo Berjalan',
    ...amount,
    render: (balance) => <b>{formatLedgerRupiah(balance)}</b>,
  },
]

/**
 * The keys are the field names of the ledger's summary and their order is the order of the
 * figures. A key that the summary lacks would have no value to format.
 */
const totals = { opening: 'Saldo Awal', debit: 'Total Debit', credit: 'Total Kredit', closing: 'Saldo Akhir' }

/** One account's lines in their order, each with the balance after it. */
export function GeneralLedgerSection({ period }: { period: ReportPeriod }) {
  // Starts on account 1010. The select ignores being emptied, so the filter keeps an account code.
  const { filter, narrow, paging } = usePeriodFilter(period, { accountCode: '1010' })
  const accounts = useAccountChoice({ fallback: STANDARD_ACCOUNT_OPTIONS })
  const ledger = useLiveQuery(bookQueries.ledger(filter), unhurried)
  // Undefined until the ledger has been read, and each figure then shows a dash. Placeholder data
  // counts as loading too, so figures held over from another query are not presented as the
  // current ones.
  const summary = ledger.data?.summary
  const chart = useQuery(accountQueries.flat())
  // Both conditions are needed. While the chart is still loading its length is undefined, not 0,
  // so the notice waits; and when accounts do exist, a failed ledger is left to the table to
  // report.
  if (ledger.isError && chart.data?.length === 0) return <NoChart />
  // On the phone card a line shows one side only: debit 0 and credit 50,000 gives K with 50,000,
  // because a zero debit falls through to the credit.
  return (
    <>
      <PageFigures
        isLoading={ledger.isLoading || ledger.isPlaceholderData}
        stats={Object.entries(totals).map(([figure, title]) => ({
          title,
          value: summary ? formatLedgerRupiah(summary[figure as keyof typeof totals]) : '-',
        }))}
      />
      <Card>
        <Table
          name="Buku besar"
          data={ledger}
          columns={columns}
          rowClassName={() => 'even:bg-sunken'}
          card={(line) => (
            <EntryCard
              entry={line}
              line={
                <>
                  {line.debit > 0 ? 'D' : 'K'}: {formatLedgerRupiah(line.debit || line.credit)} •{' '}
                  <b className="font-semibold text-ink">{formatLedgerRupiah(line.runningBalance)}</b>
                </>
              }
            >
              <p className="flex justify-between gap-3">
                Saldo Berjalan <b className={figures}>{formatLedgerRupiah(line.runningBalance)}</b>
              </p>
            </EntryCard>
          )}
          emptyMessage="Belum ada mutasi akun ini pada periode ini"
          toolbarLeft={
            <SearchableSelect
              emptyMessage="Tidak ditemukan."
              {...accounts}
              aria-label="Pilih akun"
              className="lg:w-96"
              value={filter.accountCode}
              onValueChange={(accountCode) => accountCode && narrow({ accountCode })}
            />
          }
          {...paging}
        />
      </Card>
    </>
  )
}

/** A new cooperative has no account whose ledger could be read. */
const NoChart = () => (
  <Card>
    <Notice icon={BookOpen} title="Belum ada bagan akun" text="Buku besar disusun per akun.">
      <Link to="/cooperative/chart-of-accounts" className="font-semibold text-work-ink underline">
        Buka Bagan Akun
      </Link>
    </Notice>
  </Card>
)
