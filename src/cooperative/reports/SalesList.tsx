/*
 * Shows one page of the store's sales as a table with search, spreadsheet export and receipts on
 * demand. The parent owns filter and paging: typing in the search box reports upward through
 * onSearch, and the new filter comes back as a prop and starts another query. Screen columns,
 * sheet columns and the card take the buyer's name from the same helper, so it reads alike in all
 * three. The export makes its own request under the same filter, while a chosen sale is kept in
 * local state and opens its receipt.
 */
import { useQuery } from '@tanstack/react-query'
import { ReceiptText } from 'lucide-react'
import { useState } from 'react'

import { ReceiptModal } from '@/cooperative/receipts/embeds'
import ReceiptIdChip from '@/cooperative/receipts/ReceiptIdChip'
import { itemName, methodLabel, type CoopSale } from '@/cooperative/receipts/rules'
import { formatLedgerRupiah } from '@/cooperative/rules'
import { getTenantToday } from '@/core/time'
import { formatTanggalJamZona } from '@/core/zoned'
import type { ExportColumn } from '@/print/xlsx/export.utils'
import { useExportTool } from '@/print/xlsx/useExportTool'
import { IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { ListTools } from '@/ui/data/ListTools'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { OnDemand } from '@/ui/form/OnDemand'

import { storeReportApi } from './api'
import { storeReportQueries } from './queries'
import { periodText, type SalesFilter } from './rules'

/**
 * Also shown by the page's best-seller and per-day tables, so one wording covers all three when
 * the period has no sales.
 */
export const NO_SALES = 'Tidak ada penjualan pada periode ini.'

/**
 * A sale without a member is labelled 'Tamu', and so is one whose member has no name.
 */
const buyerOf = ({ member }: CoopSale) => member?.name ?? 'Tamu'
/**
 * Two items with quantities 2 and 1 become `Beras (x2), Gula (x1)`; a sale without items gives an
 * empty text.
 */
const goodsOf = ({ items }: CoopSale) => items.map((item) => `${itemName(item)} (x${item.quantity})`).join(', ')

/** Sums of the cash sales alone would otherwise pass for those of all. */
const narrowedText = ({ paymentMethod, search, ...period }: SalesFilter) =>
  [periodText(period), paymentMethod && `Metode: ${methodLabel(paymentMethod)}`, search && `Pencarian: ${search}`]
    .filter(Boolean)
    .join(' • ')

/**
 * A renderer gets the cell's value first and the whole sale second. Those that need other fields,
 * such as the ones for buyer and goods, skip the first with `_`.
 */
const columns: TableColumn<CoopSale>[] = [
  { key: 'date', label: 'Waktu', className: 'whitespace-nowrap', render: (date) => formatTanggalJamZona(date) },
  { key: 'id', label: 'Struk', render: (id) => <ReceiptIdChip id={id} /> },
  { key: 'member', label: 'Pembeli', className: 'whitespace-normal', render: (_, sale) => buyerOf(sale) },
  {
    key: 'items',
    label: 'Barang',
    className: 'text-sm whitespace-normal text-muted',
    render: (_, sale) => goodsOf(sale),
  },
  { key: 'paymentMethod', label: 'Metode', render: methodLabel },
  {
    key: 'total',
    label: 'Total',
    align: 'right',
    className: 'font-semibold whitespace-nowrap',
    render: formatLedgerRupiah,
  },
]

/**
 * Amounts go out as bare numbers with the currency in the heading, so the sheet can add them up.
 * Voucher and discount appear here but not among the screen's columns, and the receipt number is
 * cut to its first eight characters, as in the label of the row's button.
 */
const sheetColumns: ExportColumn<CoopSale>[] = [
  { header: 'Waktu', accessor: ({ date }) => formatTanggalJamZona(date) },
  { header: 'No. Struk', accessor: ({ id }) => id.slice(0, 8) },
  { header: 'Pembeli', accessor: buyerOf },
  { header: 'Barang', accessor: goodsOf },
  { header: 'Metode', accessor: ({ paymentMethod }) => methodLabel(paymentMethod) },
  { header: 'Voucher', accessor: ({ voucherCode }) => voucherCode },
  { header: 'Diskon (Rp)', accessor: ({ discount }) => discount },
  { header: 'Total (Rp)', accessor: ({ total }) => total },
]

type Props = {
  filter: SalesFilter & { page: number; limit: number }
  paging: ReturnType<typeof useListFilter>['paging']
  onSearch: (search: string) => void
}

export function SalesList({ filter, paging, onSearch }: Props) {
  const sales = useQuery(storeReportQueries.sales(filter))
  // The sale whose receipt is open; undefined closes the modal. A click on the row and the row's
  // button both set it.
  const [shown, show] = useState<CoopSale>()
  const exportTool = useExportTool({
    // The filter still holds the page in view, but allSales overwrites page and limit, so the
    // export starts from the first sale rather than from the page on screen.
    read: () => storeReportApi.allSales(filter),
    columns: sheetColumns,
    fileName: `Laporan_Penjualan_Toko_${getTenantToday()}`,
    title: `Laporan Penjualan Toko Koperasi (${narrowedText(filter)})`,
  })
  return (
    <>
      <Table
        name="Penjualan"
        data={sales}
        columns={columns}
        {...paging}
        emptyMessage={NO_SALES}
        toolbarLeft={
          <DebouncedSearchInput
            placeholder="Cari struk, pembeli, barang..."
            value={filter.search}
            onChange={onSearch}
          />
        }
        toolbarRight={<ListTools tools={[exportTool]} />}
        onRowClick={show}
        actions={(sale) => (
          <IconButton
            small
            icon={ReceiptText}
            label={`Lihat struk ${sale.id.slice(0, 8)}`}
            onClick={() => show(sale)}
          />
        )}
        card={(sale) => (
          <>
            <p className="flex justify-between gap-2 font-semibold">
              <span className="truncate">{buyerOf(sale)}</span>
              <span className="shrink-0">{formatLedgerRupiah(sale.total)}</span>
            </p>
            <p className="text-sm text-muted">
              {formatTanggalJamZona(sale.date)} · {methodLabel(sale.paymentMethod)}
            </p>
          </>
        )}
      />
      <OnDemand>{shown && <ReceiptModal selectedSale={shown} onClose={() => show(undefined)} />}</OnDemand>
    </>
  )
}
