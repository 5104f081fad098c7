/*
 * Turns a loaded sales summary into four cards: turnover, number of receipts, estimated gross
 * profit and cash taken. It fetches nothing itself; the page draws it once the summary has
 * arrived, and all four figures come from that one record.
 */
import { Banknote, Coins, ReceiptText, TrendingUp } from 'lucide-react'

import type { PaymentMethod } from '@/cooperative/receipts/rules'
import { formatLedgerRupiah } from '@/cooperative/rules'
import { grouped } from '@/cooperative/savings/rules'
import { percentText } from '@/core/percent'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'

import type { CoopSalesSummary } from './rules'

export function SalesReportKpiCards({ summary }: { summary: CoopSalesSummary }) {
  // Neither the breakdown nor a method within it is certain to be there. The optional chain then
  // yields undefined, which formatLedgerRupiah prints as `Rp 0`, so a method without an entry
  // shows a zero instead of failing.
  const paid = (method: PaymentMethod) => formatLedgerRupiah(summary.paymentBreakdown?.[method]?.total)
  return (
    <AnalyticsRow>
      <AnalyticsCard
        mobileCompact
        title="Total Omset Penjualan"
        icon={<TrendingUp className="text-indigo-ink" aria-hidden />}
        value={formatLedgerRupiah(summary.totalSales)}
        subtitle={`${summary.totalItemsSold.toLocaleString('id-ID')} unit barang terjual`}
      />
      <AnalyticsCard
        mobileCompact
        title="Total Transaksi Kasir"
        icon={<ReceiptText className="text-blue-ink" aria-hidden />}
        value={`${grouped(summary.totalTransactions)} Struk`}
        subtitle={`Rata-rata: ${formatLedgerRupiah(summary.avgBasketSize)} / struk`}
      />
      <AnalyticsCard
        mobileCompact
        title="Estimasi Laba Kotor"
        icon={<Coins className="text-emerald-ink" aria-hidden />}
        value={formatLedgerRupiah(summary.totalEstimatedGrossProfit)}
        subtitle={`Margin Laba: ${percentText(summary.grossProfitMarginPct)} dari omset`}
      />
      <AnalyticsCard
        mobileCompact
        title="Kas Fisik Tunai (Kasir)"
        icon={<Banknote className="text-amber-ink" aria-hidden />}
        value={paid('CASH')}
        subtitle={`Cashless: ${paid('SAVING')}`}
      />
    </AnalyticsRow>
  )
}
