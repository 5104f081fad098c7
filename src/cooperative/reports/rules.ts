/*
 * Holds the shapes of the store's reports and the pure rules on periods, shares and subtitles.
 * Days travel as `YYYY-MM-DD` texts. periodOf makes a period from a preset, periodText puts it in
 * words, and printSubtitle uses those words for the purchases report.
 */
import { formatTanggal } from '@/core/dates'
import { addDays } from '@/core/days'

/**
 * The breakdown is keyed by payment method; both it and a single entry may be missing, and readers
 * must allow for that.
 */
export type CoopSalesSummary = Record<
  | 'totalSales'
  | 'totalItemsSold'
  | 'totalTransactions'
  | 'avgBasketSize'
  | 'totalEstimatedGrossProfit'
  | 'grossProfitMarginPct',
  number
> & { paymentBreakdown?: Record<string, { total: number } | undefined> }

export type TopProduct = { id: string; name: string; quantity: number; total: number }
export type DailySales = { date: string; transactions: number; total: number }

/** Both days belong to it. An empty end is open. */
export type Period = Record<'startDate' | 'endDate', string>
export type SalesSpan = Period & { paymentMethod: string }
export type SalesFilter = SalesSpan & { search: string }
export type SalesPreset = 'TODAY' | '7DAYS' | 'THIS_MONTH' | 'CUSTOM'

/**
 * Under 'CUSTOM' just the two dates are copied, so a wider filter can be passed in without its
 * other fields leaking into the period.
 */
export function periodOf(preset: SalesPreset, today: string, custom: Period): Period {
  if (preset === 'CUSTOM') return { startDate: custom.startDate, endDate: custom.endDate }
  // Six days back plus today makes seven: from 2024-03-05, '7DAYS' starts on 2024-02-28. The
  // month's start is the first seven characters plus `-01`, here 2024-03-01.
  const starts = { TODAY: today, '7DAYS': addDays(today, -6), THIS_MONTH: `${today.slice(0, 7)}-01` }
  return { startDate: starts[preset], endDate: today }
}

export type StockRow = Record<'id' | 'code' | 'name' | 'category' | 'status', string> &
  Record<'stock' | 'costPrice' | 'price' | 'nilaiPersediaan', number>

/** What a report says of a product that need not be bought again. */
export const ENOUGH = 'NORMAL'

type ValuationRow = { category: string; sku: number; totalStock: number; totalValue: number }
export type Valuation = { rows: ValuationRow[]; totals?: Record<'totalSKU' | 'totalStock' | 'totalValue', number> }

export type PurchaseRow = Record<'id' | 'date' | 'supplier' | 'paymentMethod', string> &
  Record<'itemCount' | 'skuCount' | 'nilaiBarang' | 'shippingFee' | 'totalBayar', number>

export type InventoryReportKind = 'stock' | 'valuation' | 'purchases'
export type InventoryFilter = Period & { categoryFilter: string; lowStockOnly: boolean; supplierFilter: string }

/**
 * Percentage of the total: 25 of 200 is 12.5. A total that is zero or left out gives 0, where the
 * division would yield NaN or Infinity.
 */
export const shareOf = (value: number, total = 0) => (total ? (value / total) * 100 : 0)

/**
 * A start without an end runs to 'Sekarang', and an end without a start runs from 'Awal'.
 */
export function periodText({ startDate, endDate }: Period) {
  if (!startDate && !endDate) return 'Semua Periode'
  return `Periode: ${startDate ? formatTanggal(startDate) : 'Awal'} s/d ${endDate ? formatTanggal(endDate) : 'Sekarang'}`
}

export function printSubtitle(kind: InventoryReportKind, filter: InventoryFilter, printedAt: string) {
  const { categoryFilter, lowStockOnly, supplierFilter } = filter
  // Lines for all three kinds are built and one set is picked below. An unset filter leaves false
  // or an empty text, which filter(Boolean) drops before joining, so no stray bullet remains.
  const parts = {
    stock: [
      categoryFilter === 'ALL' ? 'Semua Kategori' : `Kategori: ${categoryFilter}`,
      lowStockOnly && 'Filter: Stok Rendah/Habis',
    ],
    valuation: ['Rekapitulasi Nilai Modal Persediaan per Kategori (IDR)'],
    purchases: [periodText(filter), supplierFilter && `Supplier: ${supplierFilter}`],
  }
  return [...parts[kind], `Dicetak: ${printedAt}`].filter(Boolean).join(' • ')
}
