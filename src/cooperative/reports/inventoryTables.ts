// The three reports as plain tables, from which screen, paper and spreadsheet are all drawn.

import { formatLedgerRupiah, sumBy } from '@/cooperative/rules'
import { grouped } from '@/cooperative/savings/rules'
import { formatTanggal } from '@/core/dates'
import { getTenantToday } from '@/core/time'
import { saveWorkbook } from '@/print/xlsx/saveWorkbook'

import type { InventoryReportKind, PurchaseRow, StockRow, Valuation } from './rules'

/**
 * Numbers stay unformatted here; cellText dresses them for reading, while the workbook gets them
 * raw.
 */
export type ReportCell = string | number
type ReportColumn = { header: string; /** In characters. */ width: number }

/**
 * Cells carry no names: a value belongs to the column at the same position. Rows and total must
 * therefore be as long as columns, the leading number cell included.
 */
export type ReportTable = { columns: ReportColumn[]; rows: ReportCell[][]; total?: ReportCell[] }

/**
 * Puts 'No' first and keeps the order in which the headings are written, so that order must match
 * the cells of the rows. `{ Kategori: 25 }` gives No with width 6, then Kategori with 25.
 */
const columnsOf = (widths: Record<string, number>) =>
  Object.entries({ No: 6, ...widths }).map(([header, width]) => ({ header, width }))
/**
 * Fills the 'No' column, counting from 1 in the order received. Rows that skipped this step would
 * sit one column too far left.
 */
const numbered = (rows: ReportCell[][]) => rows.map((row, place) => [place + 1, ...row])

export const stockTable = (rows: StockRow[]): ReportTable => ({
  columns: columnsOf({
    Kode: 12,
    'Nama Produk': 30,
    Kategori: 18,
    'Stok (pcs)': 12,
    'Harga Modal (Rp)': 18,
    'Harga Jual (Rp)': 18,
    'Nilai Persediaan (Rp)': 22,
    Status: 10,
  }),
  rows: numbered(
    rows.map((row) => [
      row.code,
      row.name,
      row.category,
      row.stock,
      row.costPrice,
      row.price,
      row.nilaiPersediaan,
      row.status,
    ]),
  ),
})

/**
 * The empty text and 'TOTAL' stand under No and Kategori, and the three sums follow under their
 * own columns. Without totals the table has no closing row, rather than a row of zeros.
 */
export const valuationTable = ({ rows, totals }: Valuation): ReportTable => ({
  columns: columnsOf({ Kategori: 25, 'Jumlah SKU': 12, 'Total Stok (pcs)': 18, 'Total Nilai Modal (Rp)': 22 }),
  rows: numbered(rows.map((row) => [row.category, row.sku, row.totalStock, row.totalValue])),
  total: totals && ['', 'TOTAL', totals.totalSKU, totals.totalStock, totals.totalValue],
})

/**
 * Must keep the order of the last three columns of purchasesTable, because the end of its total
 * row is built from this list.
 */
const purchaseAmounts = ['nilaiBarang', 'shippingFee', 'totalBayar'] as const

/**
 * The valuation receives its totals, whereas this table adds them up from its rows; no rows give
 * three zeros. Six leading cells cover No to Jumlah SKU, so the sums land in columns seven to
 * nine.
 */
export const purchasesTable = (rows: PurchaseRow[]): ReportTable => ({
  columns: columnsOf({
    Tanggal: 22,
    Supplier: 25,
    Metode: 10,
    'Jumlah Item': 12,
    'Jumlah SKU': 12,
    'Nilai Barang (Rp)': 20,
    'Ongkos Kirim (Rp)': 20,
    'Total Pembayaran (Rp)': 22,
  }),
  rows: numbered(
    rows.map((row) => [
      formatTanggal(row.date),
      row.supplier,
      row.paymentMethod,
      row.itemCount,
      row.skuCount,
      row.nilaiBarang,
      row.shippingFee,
      row.totalBayar,
    ]),
  ),
  total: ['', 'TOTAL', '', '', '', '', ...purchaseAmounts.map((amount) => sumBy(rows, (row) => row[amount]))],
})

/** On screen and paper the amounts carry their currency, and their heading does not. */
export const headingOf = ({ header }: ReportColumn) => header.replace(' (Rp)', '')

/**
 * Needs the column with its full heading, not the text from headingOf, since the `(Rp)` at the end
 * decides the format: 1250 under 'Nilai Barang (Rp)' becomes `Rp 1.250`, while under 'Stok (pcs)'
 * it gets no currency. Texts and undefined pass through unchanged.
 */
export function cellText(cell: ReportCell | undefined, { header }: ReportColumn) {
  if (typeof cell !== 'number') return cell
  return header.endsWith('(Rp)') ? formatLedgerRupiah(cell) : grouped(cell)
}

/**
 * `satisfies` demands an entry for each kind of report, yet keeps the literal texts as types.
 */
export const INVENTORY_REPORTS = {
  stock: {
    sheet: 'Stok Barang',
    file: 'Laporan_Stok_Koperasi',
    done: 'Laporan stok berhasil diekspor ke Excel',
    failed: 'Gagal mengekspor data stok',
    dialogTitle: 'Cetak Laporan Stok Barang',
    title: 'LAPORAN STOK BARANG KOPERASI',
    pdf: 'Laporan_Stok_Barang_Koperasi',
    orientation: 'landscape',
  },
  valuation: {
    sheet: 'Nilai Persediaan',
    file: 'Laporan_Nilai_Persediaan',
    done: 'Laporan nilai persediaan berhasil diekspor',
    failed: 'Gagal mengekspor nilai persediaan',
    dialogTitle: 'Cetak Laporan Nilai Persediaan',
    title: 'LAPORAN NILAI PERSEDIAAN KOPERASI',
    pdf: 'Laporan_Nilai_Persediaan_Koperasi',
    orientation: 'portrait',
  },
  purchases: {
    sheet: 'Rekap Barang Masuk',
    file: 'Rekap_Barang_Masuk',
    done: 'Rekap barang masuk berhasil diekspor',
    failed: 'Gagal mengekspor rekap barang masuk',
    dialogTitle: 'Cetak Rekap Barang Masuk',
    title: 'REKAP TRANSAKSI BARANG MASUK KOPERASI',
    pdf: 'Rekap_Barang_Masuk_Koperasi',
    orientation: 'landscape',
  },
} as const satisfies Record<InventoryReportKind, object>

/**
 * The bold heading row has to come first in `all`, because frozenRows and headRow both point at
 * row 1. With the tenant's day at the end, a stock file is called, for example,
 * `Laporan_Stok_Koperasi_2024-03-05.xlsx`.
 */
export function saveInventoryWorkbook(kind: InventoryReportKind, { columns, rows, total }: ReportTable) {
  const { sheet, file } = INVENTORY_REPORTS[kind]
  const bold = (values: ReportCell[]) => ({ values, style: { bold: true } })
  const all = [
    bold(columns.map(({ header }) => header)),
    ...rows.map((values) => ({ values })),
    // The receipts' sheet holds receipts only, to be sorted and added up.
    ...(total && kind === 'valuation' ? [bold(total)] : []),
  ]
  return saveWorkbook(
    [{ name: sheet, columns, rows: all, frozenRows: 1, headRow: 1 }],
    `${file}_${getTenantToday()}.xlsx`,
  )
}
