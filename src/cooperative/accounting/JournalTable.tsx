/*
 * Shows the journal entries of a report period in a paged, searchable table, or as cards built
 * from the same parts. The period and the search text go through usePeriodFilter, whose filter
 * feeds the live query and whose paging is spread onto the table. Typing in the search box calls
 * narrow, which changes the filter and so the query.
 */
import clsx from 'clsx'

import { formatLedgerRupiah, sumBy } from '@/cooperative/rules'
import { useLiveQuery } from '@/core/live'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Card } from '@/ui/frame/Page'

import { entryColumns, EntryCard, Sides, unhurried } from './journalCells'
import { bookQueries } from './queries'
import type { JournalEntry, ReportPeriod } from './rules'
import { usePeriodFilter } from './usePeriodFilter'

/**
 * Lines is declared further down, which works because render runs long after the module has
 * loaded.
 */
const columns: TableColumn<JournalEntry>[] = [
  ...entryColumns,
  { key: 'lines', label: 'Akun, Debit & Kredit', className: 'w-2/5', render: (lines) => <Lines lines={lines} /> },
]

/** Every entry of the period, the newest first. */
export function JournalTable({ period }: { period: ReportPeriod }) {
  const { filter, narrow, isNarrowed, paging } = usePeriodFilter(period, { search: '' })
  // The card's amount adds up the debit side alone; adding the credits too would count a balanced
  // entry twice.
  return (
    <Card>
      <Table
        name="Jurnal"
        data={useLiveQuery(bookQueries.journals(filter), unhurried)}
        columns={columns}
        card={(entry) => (
          <EntryCard entry={entry} line={formatLedgerRupiah(sumBy(entry.lines, ({ debit }) => debit))}>
            <Lines lines={entry.lines} />
          </EntryCard>
        )}
        emptyMessage={isNarrowed ? 'Tidak ada jurnal yang cocok' : 'Belum ada jurnal pada periode ini'}
        toolbarLeft={
          <DebouncedSearchInput
            value={filter.search}
            onChange={(search) => narrow({ search })}
            placeholder="Cari referensi, keterangan..."
          />
        }
        {...paging}
      />
    </Card>
  )
}

/**
 * Lines with a credit are indented, as in a written journal. Keys are positions because one entry
 * may name the same account twice.
 */
const Lines = ({ lines }: Pick<JournalEntry, 'lines'>) => (
  <ul className="text-sm">
    {lines.map((line, place) => (
      <li key={place} className="flex justify-between gap-3">
        <span className={clsx('whitespace-normal', line.credit > 0 && 'pl-4')}>
          {line.accountCode} {line.accountName}
        </span>
        <Sides {...line} />
      </li>
    ))}
  </ul>
)
