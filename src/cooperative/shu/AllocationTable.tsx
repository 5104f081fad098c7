/*
 * Shows the members' shares of one period as a searchable, paged table. The allocations arrive as
 * a prop and are filtered and cut into pages here, so searching and paging work on rows already in
 * memory. The table also tells a year without a calculation from a search without a match.
 */
import { formatLedgerRupiah } from '@/cooperative/rules'
import { pageOf } from '@/core/records'
import { mentions } from '@/core/search'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Card } from '@/ui/frame/Page'

import type { ShuAllocation } from './rules'

/**
 * Spread into each money column so they align and format alike. A column that needs another look
 * must put its own property after the spread, as the total does with its bold render.
 */
const amount = { align: 'right', className: 'whitespace-nowrap tabular-nums', render: formatLedgerRupiah } as const

const columns: TableColumn<ShuAllocation>[] = [
  { key: 'name', label: 'Anggota' },
  { key: 'memberNo', label: 'Nomor', className: 'whitespace-nowrap' },
  { key: 'capital', label: 'Simpanan', ...amount },
  { key: 'turnover', label: 'Transaksi', ...amount },
  { key: 'jasaModal', label: 'Jasa Modal', ...amount },
  { key: 'jasaTransaksi', label: 'Jasa Transaksi', ...amount },
  { key: 'total', label: 'SHU', ...amount, render: (total) => <b>{formatLedgerRupiah(total)}</b> },
]

/** Each member's part. Without any, the year has not been calculated. */
export function AllocationTable({ allocations }: { allocations?: ShuAllocation[] }) {
  const { filter, narrow, paging } = useListFilter({ search: '' })
  // Name and number are joined into one string, so a single search box covers both.
  const matches = ({ name, memberNo }: ShuAllocation) => mentions(filter.search, `${name} ${memberNo}`)
  // The fallback to an empty list only feeds the paging. The prop itself stays undefined before a
  // calculation, which hides the search box and picks the message that nothing has been
  // calculated.
  const { rows, page, pages, total } = pageOf(filter, matches)(allocations ?? [])
  return (
    <Card>
      <Table
        name="Anggota"
        data={rows}
        columns={columns}
        rowKey={({ memberId }) => memberId}
        pagination={{ ...paging, currentPage: page, totalPages: pages, totalItems: total }}
        emptyMessage={allocations ? 'Tidak ada anggota yang cocok' : 'SHU periode ini belum dihitung'}
        toolbarLeft={
          allocations && (
            <DebouncedSearchInput
              value={filter.search}
              onChange={(search) => narrow({ search })}
              placeholder="Cari anggota..."
            />
          )
        }
        card={(share) => (
          <div className="min-w-0 grow">
            <p className="flex justify-between gap-3 font-medium">
              {share.name} <b className="whitespace-nowrap">{formatLedgerRupiah(share.total)}</b>
            </p>
            <p className="text-sm text-muted">
              Modal {formatLedgerRupiah(share.jasaModal)} · Transaksi {formatLedgerRupiah(share.jasaTransaksi)}
            </p>
          </div>
        )}
      />
    </Card>
  )
}
