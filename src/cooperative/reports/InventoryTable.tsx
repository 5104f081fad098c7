import { clsx } from 'clsx'

import { formatDecimal } from '@/core/format'
import { pageOf } from '@/core/records'
import { Pagination } from '@/ui/data/Pagination'
import { Tabular, type TabularColumn } from '@/ui/data/Tabular'

import { cellText, headingOf, type ReportCell, type ReportTable } from './inventoryTables'
import { shareOf } from './rules'

type Props = {
  table: ReportTable
  page: { page: number; limit: number }
  onPageChange: (page: number) => void
  /** Of the total in the last column. */ withShares: boolean
}

export function InventoryTable({ table: { columns, rows, total }, page, onPageChange, withShares }: Props) {
  const shown = pageOf<ReportCell[]>(page)(rows)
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
    render: (row) => row !== total && <ShareBar share={shareOf(Number(row.at(-1)), Number(total?.at(-1) ?? 0))} />,
  }
  return (
    <>
      <Tabular
        columns={withShares ? [...cells, shares] : cells}
        data={total && rows.length ? [...shown.rows, total] : shown.rows}
      />
      <Pagination currentPage={shown.page} totalPages={shown.pages} total={shown.total} onPageChange={onPageChange} />
    </>
  )
}

const ShareBar = ({ share }: { share: number }) => (
  <span className="flex items-center gap-2 tabular-nums">
    <span className="h-2 w-28 rounded-full bg-neutral-soft">
      <span className="block h-full rounded-full bg-work" style={{ width: `${Math.round(share)}%` }} />
    </span>
    {formatDecimal(share)}%
  </span>
)
