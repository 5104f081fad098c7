/*
 * Shows the store's stock, valuation and purchase reports under three tabs, with filters, an Excel
 * export and a print dialog. One filter state serves the three tabs; useReport turns it and the
 * chosen tab into a ready ReportTable. That same table feeds the screen, the workbook and the
 * printed sheet, so they agree on rows and totals, and paging happens later, inside
 * InventoryTable. Choosing a fiscal year writes its span into the filter's dates, which the
 * purchases query then reads.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { Download, Printer } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import toast from 'react-hot-toast'

import { productQueries } from '@/cooperative/products/queries'
import { productMatcher } from '@/cooperative/products/rules'
import { CoopFiscalYearSelector } from '@/cooperative/shu/embeds'
import { shuQueries } from '@/cooperative/shu/queries'
import { shownSpan } from '@/cooperative/shu/rules'
import { useLiveQuery } from '@/core/live'
import { Chip } from '@/ui/controls/Chip'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Filters } from '@/ui/data/Filters'
import { ListTools } from '@/ui/data/ListTools'
import { useListFilter } from '@/ui/data/useListFilter'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { InventoryTable } from './InventoryTable'
import {
  INVENTORY_REPORTS,
  purchasesTable,
  saveInventoryWorkbook,
  stockTable,
  valuationTable,
  type ReportTable,
} from './inventoryTables'
import { PeriodFields } from './PeriodFields'
import { storeReportQueries } from './queries'
import { ENOUGH, type InventoryFilter, type InventoryReportKind } from './rules'

const LaporanInventoriPrintModal = lazy(() => import('./LaporanInventoriPrintModal'))

/**
 * The order here is the order of the tabs, and the labels are the sheet names of the reports.
 */
const kinds = (['stock', 'valuation', 'purchases'] as const).map((id) => ({ id, label: INVENTORY_REPORTS[id].sheet }))
/**
 * The state in which nothing is narrowed. StockFilters compares with 'ALL', and the badge of the
 * period counts non-empty dates, so a changed default must be changed there as well.
 */
const blank: InventoryFilter = {
  categoryFilter: 'ALL',
  lowStockOnly: false,
  startDate: '',
  endDate: '',
  supplierFilter: '',
}

/**
 * Hooks must run in the same order on each render, so the three queries are always declared and
 * `enabled` lets just the chosen one fetch. The result is that one's query, with its data already
 * shaped into a table.
 */
function useReport(
  kind: InventoryReportKind,
  { categoryFilter, lowStockOnly, startDate, endDate, supplierFilter }: InventoryFilter,
) {
  const isInCategory = productMatcher('', categoryFilter)
  const pace = { shortestPause: 5000 }
  const stock = useLiveQuery(
    {
      ...storeReportQueries.stock(),
      enabled: kind === 'stock',
      // Stock is narrowed on the client: the query takes no filter, so changing the category or
      // the chip reworks the rows already read. Filtering comes before stockTable, so the table is
      // built from the remaining rows alone.
      select: (rows) => stockTable(rows.filter((row) => isInCategory(row) && (!lowStockOnly || row.status !== ENOUGH))),
    },
    pace,
  )
  const valuation = useLiveQuery(
    { ...storeReportQueries.valuation(), enabled: kind === 'valuation', select: valuationTable },
    pace,
  )
  // Here the period and the supplier are handed to the query itself, unlike the stock filters,
  // which are applied after reading.
  const purchases = useLiveQuery(
    {
      ...storeReportQueries.purchases({ startDate, endDate, supplier: supplierFilter }),
      enabled: kind === 'purchases',
      select: purchasesTable,
    },
    pace,
  )
  return { stock, valuation, purchases }[kind]
}

export default function LaporanInventori({ hideLayout = false }: { hideLayout?: boolean }) {
  const [kind, setKind] = useState<InventoryReportKind>('stock')
  const { filter, narrow, paging } = useListFilter(blank)
  const [isPrinting, setPrinting] = useState(false)
  const { data: years = [] } = useQuery(shuQueries.periods())
  const [yearId, setYearId] = useState<string>()
  /** The fiscal year sets the period of the receipts. Stock and its value are always today's. */
  function showYear(id?: string) {
    setYearId(id)
    // When no span is found for the id, both dates are emptied, so the dates of the year chosen
    // before do not linger.
    narrow(shownSpan(years, id) ?? { startDate: '', endDate: '' })
  }
  const report = useReport(kind, filter)
  const table = report.data
  const { done, failed } = INVENTORY_REPORTS[kind]
  // The table comes in as an argument at the click, so the workbook holds the report as filtered
  // at that moment, with its rows from beyond the visible page too.
  const download = useMutation({
    mutationFn: (shown: ReportTable) => saveInventoryWorkbook(kind, shown),
    onSuccess: () => toast.success(done),
    onError: () => toast.error(failed),
  })

  // Without a table there is nothing to export or print, so the tools stay undefined and ListTools
  // gets an empty list until the report has loaded.
  const tools = table && [
    {
      label: 'Ekspor Excel',
      icon: Download,
      isLoading: download.isPending,
      onClick: () => download.mutate(table),
    },
    { label: 'Cetak', icon: Printer, onClick: () => setPrinting(true) },
  ]

  const page = (
    <div className="grid gap-2 *:min-w-0 lg:gap-3">
      <TabSwitcher
        aria-label="Jenis laporan"
        className="max-lg:mx-gutter"
        options={kinds}
        activeTab={kind}
        onChange={(next) => {
          setKind(next)
          // Opening the purchases with no date set fills in the fiscal year's period; a single
          // date already chosen is enough to keep the user's own. Otherwise the page goes back to
          // 1, because the tabs share one page number: page 4 of a long report may not exist in a
          // shorter one.
          if (next === 'purchases' && !filter.startDate && !filter.endDate) showYear(yearId)
          else narrow({ page: 1 })
        }}
      />
      <Suspense>
        {kind === 'purchases' && <CoopFiscalYearSelector selectedYearId={yearId} onSelectYearId={showYear} />}
      </Suspense>
      <Card>
        <div className="flex flex-wrap items-center gap-2 border-b px-gutter py-1.5 max-lg:*:has-[[enterkeyhint=search]]:flex-[1_1_9rem] lg:p-2.5">
          {kind === 'stock' && <StockFilters filter={filter} onChange={narrow} />}
          {kind === 'purchases' && (
            <>
              <DebouncedSearchInput
                placeholder="Nama supplier..."
                value={filter.supplierFilter}
                onChange={(supplierFilter) => narrow({ supplierFilter })}
              />
              <Filters
                count={[filter.startDate, filter.endDate].filter(Boolean).length}
                onClear={() => narrow({ startDate: '', endDate: '' })}
              >
                <PeriodFields period={filter} onChange={narrow} />
              </Filters>
            </>
          )}
          <div className="ml-auto flex gap-2">
            <ListTools tools={tools ?? []} />
          </div>
        </div>
        {table ? (
          <InventoryTable
            table={table}
            page={filter}
            onPageChange={paging.onPageChange}
            withShares={kind === 'valuation'}
          />
        ) : (
          <Reading query={report} name="Laporan" />
        )}
      </Card>
      <OnDemand>
        {isPrinting && table && (
          <LaporanInventoriPrintModal kind={kind} filter={filter} table={table} onClose={() => setPrinting(false)} />
        )}
      </OnDemand>
    </div>
  )
  // With hideLayout the report comes bare, for a place that already has a page frame and title
  // around it.
  return hideLayout ? page : <AcademicPageLayout title="Laporan Persediaan">{page}</AcademicPageLayout>
}

function StockFilters({
  filter,
  onChange,
}: {
  filter: InventoryFilter
  /**
   * Carries just the changed fields; the owner of the filter merges them into the rest.
   */
  onChange: (change: Partial<InventoryFilter>) => void
}) {
  // Until the categories arrive the list is empty, and the select offers "Semua Kategori" alone. A
  // category's name serves as its value, so it is the name that reaches productMatcher.
  const { data: categories = [] } = useQuery(productQueries.categories())
  const options = [
    { value: 'ALL', label: 'Semua Kategori' },
    ...categories.map(({ name }) => ({ value: name, label: name })),
  ]
  // The count tells how many filters are in force: a chosen category with the chip on gives 2,
  // 'ALL' with the chip on gives 1.
  const isNarrowed = [filter.categoryFilter !== 'ALL', filter.lowStockOnly]
  return (
    <Filters
      count={isNarrowed.filter(Boolean).length}
      onClear={() => onChange({ categoryFilter: 'ALL', lowStockOnly: false })}
    >
      <Select
        aria-label="Kategori"
        className="sm:w-48"
        options={options}
        value={filter.categoryFilter}
        onChange={(categoryFilter) => onChange({ categoryFilter })}
      />
      <Chip isOn={filter.lowStockOnly} onClick={() => onChange({ lowStockOnly: !filter.lowStockOnly })}>
        Stok Rendah/Habis
      </Chip>
    </Filters>
  )
}
