/*
 * Lists the signed-in member's own store purchases, a page at a time, and lets each receipt be
 * printed again. One query supplies the sales, the list filter picks the page, and the print
 * action receives the whole sale of its row. Narrow screens can use the card layout, which leaves
 * out the items.
 */
import { useQuery } from '@tanstack/react-query'
import { Printer } from 'lucide-react'

import { ownSalesQuery } from '@/cooperative/receipts/queries'
import ReceiptIdChip from '@/cooperative/receipts/ReceiptIdChip'
import type { CoopSale } from '@/cooperative/receipts/rules'
import { useSalePrinter } from '@/cooperative/receipts/useSalePrinter'
import { formatLedgerRupiah } from '@/cooperative/rules'
import { pageOf } from '@/core/records'
import { formatTanggalJamZona } from '@/core/zoned'
import { IconButton } from '@/ui/controls/AppButton'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Card } from '@/ui/frame/Page'

const columns: TableColumn<CoopSale>[] = [
  { key: 'id', label: 'Struk', render: (id) => <ReceiptIdChip id={id} /> },
  { key: 'date', label: 'Waktu', className: 'whitespace-nowrap', render: (date) => formatTanggalJamZona(date) },
  {
    key: 'items',
    label: 'Barang',
    // A line without a product, or whose product has an empty name, is shown as "Produk", so a
    // sale of rice and one such line reads "Beras, Produk".
    render: (items) => items.map(({ product }) => product?.name || 'Produk').join(', '),
  },
  { key: 'total', label: 'Total', align: 'right', className: 'whitespace-nowrap', render: formatLedgerRupiah },
]

/** A member's receipts from the store, to be printed again. */
export function OwnPurchases() {
  const { filter, paging } = useListFilter({})
  // Paging happens in `select`, which shapes the result for this component and leaves the cached
  // list whole. The filter is not passed to ownSalesQuery, so turning a page derives new rows from
  // the same data. The query object itself goes to the table, not just its rows.
  const sales = useQuery({ ...ownSalesQuery(), select: pageOf<CoopSale>(filter) })
  const print = useSalePrinter()
  return (
    <Card>
      <Table
        name="Riwayat belanja"
        data={sales}
        columns={columns}
        toolbarLeft={<h2 className="font-semibold">Belanja Saya di Toko</h2>}
        emptyMessage="Belum ada belanja yang tercatat"
        card={({ id, date, total }) => (
          <div className="flex grow flex-wrap items-center justify-between gap-x-3">
            <ReceiptIdChip id={id} />
            <b>{formatLedgerRupiah(total)}</b>
            <span className="w-full text-sm text-muted">{formatTanggalJamZona(date)}</span>
          </div>
        )}
        actions={(sale) => (
          <IconButton
            small
            icon={Printer}
            label={`Cetak ulang struk ${sale.id.slice(0, 8)}`}
            onClick={() => print(sale)}
          />
        )}
        {...paging}
      />
    </Card>
  )
}
