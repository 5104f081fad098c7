/*
 * Draws the sales report: period and payment method on top, summary cards below, and one of three
 * views beneath them. useListFilter holds the choices; periodOf turns the preset into actual days
 * at each render, and these days, not the stored ones, go into the queries. The cards depend on
 * period and method alone, while the search text narrows just the transaction list. A view is
 * mounted only while its tab is active, so its query starts when the tab is opened.
 */
import { useQuery } from '@tanstack/react-query'
import { useState, type ReactNode } from 'react'

import { formatLedgerRupiah } from '@/cooperative/rules'
import { grouped } from '@/cooperative/savings/rules'
import { formatHariTanggal } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { getTenantToday } from '@/core/time'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Table } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Reading } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { PeriodFields } from './PeriodFields'
import { storeReportQueries } from './queries'
import { periodOf, type SalesPreset, type SalesSpan } from './rules'
import { NO_SALES, SalesList } from './SalesList'
import { SalesReportKpiCards } from './SalesReportKpiCards'

/**
 * `as const` keeps the ids literal, so that a chosen tab fits SalesPreset; as plain strings they
 * would not.
 */
const presets = [
  { id: 'TODAY', label: 'Hari Ini' },
  { id: '7DAYS', label: '7 Hari' },
  { id: 'THIS_MONTH', label: 'Bulan Ini' },
  { id: 'CUSTOM', label: 'Kustom' },
] as const
const views = [
  { id: 'sales', label: 'Transaksi' },
  { id: 'top', label: 'Produk Terlaris' },
  { id: 'daily', label: 'Per Hari' },
] as const
/**
 * The empty value equals the payment method of the blank filter, so the page opens on all methods.
 */
const methods = [
  { value: '', label: 'Semua Metode' },
  { value: 'CASH', label: 'Tunai' },
  { value: 'SAVING', label: 'Tabungan' },
]

/**
 * The cast gives the preset the type SalesPreset; without it, it would be a plain string, which
 * periodOf does not accept.
 */
const blank = { preset: 'TODAY' as SalesPreset, startDate: '', endDate: '', paymentMethod: '', search: '' }

export default function SalesReportPage({ hideLayout = false }: { hideLayout?: boolean }) {
  const { filter, narrow, paging } = useListFilter(blank, 15)
  const [view, setView] = useState<(typeof views)[number]['id']>('sales')
  // Without the preset, what remains fits SalesList's filter, page and limit included. Its stored
  // dates are overridden further down by spreading period last; the other way round, the list
  // would use stored days that can lag behind the chosen preset.
  const { preset, ...narrowing } = filter
  const period = periodOf(preset, getTenantToday(), filter)
  // The search text has no part in this query, so the cards keep the totals of the whole period
  // while the list is being searched.
  const summary = useLiveQuery(storeReportQueries.summary(period, filter.paymentMethod), { shortestPause: 5000 })

  // Switching presets also stores the days now in view. Going from '7 Hari' to 'Kustom' thus opens
  // the date fields on those seven days instead of empty ones; under the other presets periodOf
  // ignores the stored days.
  const report = (
    <div className="grid gap-2 *:min-w-0 lg:gap-3">
      <div className="flex flex-wrap items-center gap-2 max-lg:px-gutter">
        <TabSwitcher
          aria-label="Periode"
          className="max-lg:w-full"
          options={presets}
          activeTab={preset}
          onChange={(next) => narrow({ preset: next, ...period })}
        />
        {preset === 'CUSTOM' && <PeriodFields period={period} onChange={narrow} />}
        <Select
          aria-label="Metode pembayaran"
          className="lg:w-44"
          options={methods}
          value={filter.paymentMethod}
          onChange={(paymentMethod) => narrow({ paymentMethod })}
        />
      </div>
      {summary.data ? (
        <SalesReportKpiCards summary={summary.data} />
      ) : (
        <Reading query={summary} name="Ringkasan penjualan" />
      )}
      <TabSwitcher
        aria-label="Rincian"
        className="max-lg:mx-gutter"
        options={views}
        activeTab={view}
        onChange={setView}
      />
      <Card>
        {view === 'sales' && (
          <SalesList filter={{ ...narrowing, ...period }} paging={paging} onSearch={(search) => narrow({ search })} />
        )}
        {view === 'top' && <TopProducts filter={{ ...period, paymentMethod: filter.paymentMethod }} />}
        {view === 'daily' && <SalesByDay filter={{ ...period, paymentMethod: filter.paymentMethod }} />}
      </Card>
    </div>
  )
  // With hideLayout the report comes bare, for use within a screen that has a frame already.
  return hideLayout ? report : <AcademicPageLayout title="Laporan Penjualan">{report}</AcademicPageLayout>
}

/**
 * Shared by the best-seller and per-day tables. `as const` keeps 'total' and 'right' literal,
 * where a plain object would widen them to string.
 */
const turnover = { key: 'total', label: 'Omset', align: 'right', sortable: true, render: formatLedgerRupiah } as const

const Figures = ({ name, children }: { name: string; children: ReactNode }) => (
  <>
    <p className="font-medium">{name}</p>
    <p className="text-sm text-muted">{children}</p>
  </>
)

/**
 * Takes period and method without search or page, so neither the search text nor the paging of the
 * transaction list reaches this query.
 */
function TopProducts({ filter }: { filter: SalesSpan }) {
  const products = useQuery(storeReportQueries.topProducts(filter))
  return (
    <Table
      name="Produk terlaris"
      data={products}
      emptyMessage={NO_SALES}
      columns={[
        { key: 'name', label: 'Produk' },
        { key: 'quantity', label: 'Terjual', align: 'right', sortable: true, render: grouped },
        turnover,
      ]}
      card={({ name, quantity, total }) => (
        <Figures name={name}>
          {grouped(quantity)} terjual · {formatLedgerRupiah(total)}
        </Figures>
      )}
    />
  )
}

/**
 * A day's row has no id, so its date serves as the key; this needs at most one row per date.
 */
function SalesByDay({ filter }: { filter: SalesSpan }) {
  const days = useQuery(storeReportQueries.daily(filter))
  return (
    <Table
      name="Penjualan harian"
      data={days}
      rowKey={({ date }) => date}
      emptyMessage={NO_SALES}
      columns={[
        { key: 'date', label: 'Tanggal', sortable: true, render: formatHariTanggal },
        { key: 'transactions', label: 'Struk', align: 'right', sortable: true },
        turnover,
      ]}
      card={({ date, transactions, total }) => (
        <Figures name={formatHariTanggal(date)}>
          {transactions} struk · {formatLedgerRupiah(total)}
        </Figures>
      )}
    />
  )
}
