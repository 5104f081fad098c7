/*
 * Draws the signed-in member's past purchases as a searchable, sortable list from which a receipt
 * can be opened or printed. Sales come from ownSalesQuery, are narrowed by the search text inside
 * the query's select, then pass through useCutPages, which yields the page that the table draws.
 * The search text lives in the list filter, so the search box, the cut and the paging work from
 * one state. A second state holds the sale whose receipt is open: "Detail" or a tap on a phone's
 * card sets it, and closing the modal clears it.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { formatLedgerRupiah } from '@/cooperative/rules'
import { useIsMobile } from '@/core/breakpoints'
import { formatRupiah } from '@/core/format'
import { mentions } from '@/core/search'
import { toTenantDateTimeLocal } from '@/core/time'
import { formatTanggalJamZona } from '@/core/zoned'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useCutPages } from '@/ui/data/useCutPages'
import { useListFilter } from '@/ui/data/useListFilter'
import { Card } from '@/ui/frame/Page'

import { ownSalesQuery } from './queries'
import ReceiptIdChip from './ReceiptIdChip'
import ReceiptModal, { type ReceiptStyle } from './ReceiptModal'
import { methodLabel, type CoopSale } from './rules'
import { useSalePrinter } from './useSalePrinter'

const columns: TableColumn<CoopSale>[] = [
  {
    key: 'date',
    label: 'Tanggal',
    sortable: true,
    className: 'whitespace-nowrap',
    render: (date) => formatTanggalJamZona(date),
  },
  { key: 'id', label: 'ID Struk', render: (id) => <ReceiptIdChip id={id} /> },
  { key: 'paymentMethod', label: 'Metode Pembayaran', render: methodLabel },
  {
    key: 'discount',
    label: 'Diskon',
    sortable: true,
    align: 'right',
    // A discount is held as a positive amount but shown as a deduction: 5000 is formatted as
    // -5000, while 0 gives a dash.
    render: (discount) => (discount > 0 ? formatRupiah(-discount) : '-'),
  },
  { key: 'total', label: 'Total Belanja', sortable: true, align: 'right', render: formatRupiah },
]

/**
 * Puts the day first for the phone's card: a local time of 2024-05-09T14:30 reads 09/05/2024
 * 14:30. Text that does not fit the pattern passes through unchanged.
 */
const inDigits = (date: string) => toTenantDateTimeLocal(date).replace(/^(\d+)-(\d+)-(\d+)T/, '$3/$2/$1 ')

export default function SalesHistoryTable({ receipt }: { receipt?: ReceiptStyle }) {
  const { filter, narrow, paging } = useListFilter({ search: '' })
  // Receipts print a # before the start of the id, so a number copied from one, such as " #1a2b ",
  // is looked up as "1a2b".
  const wanted = filter.search.trim().replace('#', '')
  const sales = useQuery({
    ...ownSalesQuery(),
    // Filtering here leaves the cached list whole. The query key does not hold the search text, so
    // a new search works on the sales already read.
    select: (all) => all.filter(({ id, voucherCode }) => mentions(wanted, id, voucherCode)),
  })
  const found = sales.data
  // The toolbar counts `found`, which spans the pages, while the table gets the cut `page`. Until
  // the sales have loaded `found` is undefined, and the count stays hidden.
  const { shown: page, sorting } = useCutPages(found, filter)
  const [shown, show] = useState<CoopSale>()
  const print = useSalePrinter()
  const isMobile = useIsMobile()
  return (
    <Card>
      <h2 className="px-3 pt-3 font-semibold">Riwayat Belanja Saya</h2>
      <Table
        name="Riwayat belanja"
        data={{ ...sales, data: page }}
        {...sorting}
        {...paging}
        columns={columns}
        emptyMessage={wanted ? 'Tidak ada transaksi yang cocok.' : 'Anda belum memiliki riwayat transaksi belanja.'}
        // A phone's list counts its rows by itself.
        toolbarLeft={found && !isMobile && <span className="text-sm text-muted">Total: {found.length} Transaksi</span>}
        toolbarRight={
          <DebouncedSearchInput
            aria-label="Cari riwayat belanja"
            placeholder="Cari ID Struk / Voucher..."
            value={filter.search}
            onChange={(search) => narrow({ search })}
          />
        }
        // The receipt that a tap opens has the button "Cetak".
        card={(sale) => (
          <RowCard
            title={formatLedgerRupiah(sale.total)}
            label={`Lihat struk ${sale.id.slice(0, 8)}`}
            badge={<ReceiptIdChip id={sale.id} />}
            onOpen={() => show(sale)}
          >
            {sale.date ? inDigits(sale.date) : '-'} • {sale.items.length} Item ({sale.paymentMethod || 'CASH'})
          </RowCard>
        )}
        actions={
          !isMobile &&
          ((sale) => (
            <>
              <AppButton variant="outline" size="sm" onClick={() => show(sale)}>
                Detail
              </AppButton>
              <AppButton variant="ghost" size="sm" onClick={() => print(sale)}>
                Cetak
              </AppButton>
            </>
          ))
        }
      />
      {shown && <ReceiptModal {...receipt} selectedSale={shown} onClose={() => show(undefined)} />}
    </Card>
  )
}
