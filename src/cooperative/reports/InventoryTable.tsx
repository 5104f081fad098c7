/*
 * Shows one page of an inventory report, as a table on wide screens and as unfolding cards on
 * phones. The caller owns the page number and hands in the whole report; pageOf cuts the rows, and
 * the report's total is put after them. Columns are told apart by their header texts, for
 * alignment, styling and the choice of what a card shows, so a header renamed in the report's
 * definition must be renamed here too.
 */
import { clsx } from 'clsx'

import { useIsMobile } from '@/core/breakpoints'
import { formatDecimal } from '@/core/format'
import { pageOf } from '@/core/records'
import { Pagination } from '@/ui/data/Pagination'
import { Tabular, type TabularColumn } from '@/ui/data/Tabular'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge } from '@/ui/feedback/Badge'

import { cellText, headingOf, type ReportCell, type ReportTable } from './inventoryTables'
import { ENOUGH, shareOf } from './rules'

type Props = {
  table: ReportTable
  page: { page: number; limit: number }
  onPageChange: (page: number) => void
  /** Of the total in the last column. */ withShares: boolean
}

export function InventoryTable({ table: { columns, rows, total }, page, onPageChange, withShares }: Props) {
  const isMobile = useIsMobile()
  const shown = pageOf<ReportCell[]>(page)(rows)
  // The total covers the whole report, so it closes each page, but an empty report shows none. It
  // must stay the same array, not a copy, because the share column recognises it by identity.
  const listed = total && rows.length ? [...shown.rows, total] : shown.rows
  // Apart from "Jumlah SKU", alignment is judged by the report's first row: a number there sends
  // the column to the right. The first column stays left even with numbers, since its place is 0,
  // and an empty report has nothing to judge by.
  const cells = columns.map((column, place): TabularColumn<ReportCell[]> => ({
    key: column.header,
    label: headingOf(column),
    headerClassName: 'px-3',
    align: column.header === 'Jumlah SKU' ? 'center' : place && typeof rows[0]?.[place] === 'number' ? 'right' : 'left',
    className: clsx(
      'px-3 py-2',
      column.header !== 'Nama Produk' && 'whitespace-nowrap',
      column.header.startsWith('Total Nilai') && 'font-semibold',
    ),
    render: (row) => cellText(row[place], column),
  }))
  const shares: TabularColumn<ReportCell[]> = {
    key: 'share',
    label: 'Porsi',
    className: 'py-2',
    // The total's own row gets no bar. For the others the amount must be in the last cell, both in
    // the row and in the total.
    render: (row) => row !== total && <ShareBar share={shareOf(Number(row.at(-1)), Number(total?.at(-1) ?? 0))} />,
  }
  return (
    <>
      {isMobile && listed.length > 0 ? (
        <ul className="divide-y">
          {listed.map((row, place) => (
            <li key={place} className="px-gutter py-2">
              <ReportCard columns={columns} row={row} />
            </li>
          ))}
        </ul>
      ) : (
        <Tabular columns={withShares ? [...cells, shares] : cells} data={listed} />
      )}
      <Pagination currentPage={shown.page} totalPages={shown.pages} total={shown.total} onPageChange={onPageChange} />
    </>
  )
}

/**
 * The order is a preference: a table with both a product and a supplier column titles its cards by
 * product.
 */
const names = ['Nama Produk', 'Supplier', 'Kategori']
/**
 * Facts from these columns stand on the card's visible line; the rest wait in the unfolded part.
 */
const leading = ['Stok (pcs)', 'Tanggal', 'Total Stok (pcs)']

/** The name, the last amount of the row and what it is asked for; a tap adds the rest. What is normal is left out. */
function ReportCard({ columns, row }: { columns: ReportTable['columns']; row: ReportCell[] }) {
  // One of the three headers must be present, as the index is used unchecked. A total whose name
  // cell is empty gets the title "TOTAL".
  const nameAt = names.map((name) => columns.findIndex(({ header }) => header === name)).find((place) => place >= 0)!
  const amountAt = columns.findLastIndex(({ header }) => header.endsWith('(Rp)'))
  const status = columns[row.length - 1]!.header === 'Status' && row.at(-1) !== ENOUGH && row.at(-1)
  // A number means little alone, so it takes its heading along, with "Stok (pcs)" shortened to
  // "Stok"; text stands by itself.
  const facts = columns.flatMap((column, place) => {
    const isShown =
      ![0, nameAt, amountAt].includes(place) &&
      column.header !== 'Status' &&
      !['', 'TOTAL'].includes(String(row[place]))
    if (!isShown) return []
    const text = cellText(row[place], column)
    const words = typeof row[place] === 'number' ? `${headingOf(column).replace(' (pcs)', '')} ${text}` : String(text)
    return { isLeading: leading.includes(column.header), words }
  })
  const worded = (isLeading: boolean) => facts.filter((fact) => fact.isLeading === isLeading).map(({ words }) => words)
  return (
    <UnfoldingCard
      title={String(row[nameAt] || 'TOTAL')}
      badge={status && <Badge variant={status === 'HABIS' ? 'danger' : 'warning'}>{status}</Badge>}
      line={[cellText(row[amountAt], columns[amountAt]!), ...worded(true)].join(' • ')}
    >
      <ul className="text-muted">
        {worded(false).map((words) => (
          <li key={words}>{words}</li>
        ))}
      </ul>
    </UnfoldingCard>
  )
}

/**
 * A share of 33.4 fills 33% of the bar, while the figure beside it is formatted from the unrounded
 * share.
 */
const ShareBar = ({ share }: { share: number }) => (
  <span className="flex items-center gap-2 tabular-nums">
    <span className="h-2 w-28 rounded-full bg-neutral-soft">
      <span className="block h-full rounded-full bg-work" style={{ width: `${Math.round(share)}%` }} />
    </span>
    {formatDecimal(share)}%
  </span>
)
