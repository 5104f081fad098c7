/*
 * Lists the repairs of assets in a searchable table, with three figures above it and a form for
 * reporting a new one. The list filter shapes the list query, whose whole result is handed to the
 * table, while the figures come from a query of their own that the filter does not touch. One
 * right adds the row actions and another the report button, so a user may have either without the
 * other. Table cells and the cards of RepairCard share the same helpers for status, date and cost,
 * so both read alike.
 */
import { useQuery } from '@tanstack/react-query'
import { CircleCheck, CircleX, Plus, Wallet, Wrench, type LucideIcon } from 'lucide-react'
import { lazy, useState, type ReactNode } from 'react'

import { formatTanggal } from '@/core/dates'
import { formatRupiah } from '@/core/format'
import { CardFacts } from '@/facilities/CardFacts'
import { repairQueries, useSarprasRights } from '@/facilities/queries'
import type { AssetRepair, RepairStatus } from '@/facilities/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Filters } from '@/ui/data/Filters'
import { ListTools } from '@/ui/data/ListTools'
import { NoRows } from '@/ui/data/NoRows'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { useColumns } from '@/ui/data/useColumns'
import { useListFilter } from '@/ui/data/useListFilter'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'
import { PageFigures } from '@/ui/frame/PageParts'

import { RepairActions } from './RepairActions'

/**
 * The form's code is fetched when it is first rendered here, which happens only after the report
 * button is pressed.
 */
const RepairForm = lazy(() => import('./RepairForm'))

/** What is being repaired, and what was. */
export default function SarprasMaintenancePage({ hideLayout = false }) {
  // Without the layout the bare list is returned, so that it can stand inside another screen that
  // has its own frame and title.
  if (hideLayout) return <Repairs />
  return (
    <AcademicPageLayout title="Perbaikan Aset" hardeningModuleKey="sarpras_maintenance">
      <Repairs />
    </AcademicPageLayout>
  )
}

/**
 * Takes no props: filter, queries and rights all come from hooks, so the list works the same with
 * or without the layout around it.
 */
function Repairs() {
  const { repairs: mayWrite, damageReports: mayReport } = useSarprasRights()
  // An empty string means no restriction in both fields. It is also the value of the "Semua
  // status" choice, and what clearing the filter tool writes back.
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', status: '' })
  // The request is built from the filter, so a change of search or status asks for a different
  // list.
  const repairs = useQuery(repairQueries.list(filter))
  const stats = useQuery(repairQueries.stats())
  // The setter is called report: report(true) opens the form and report(false), given to it as
  // onClose, takes it away.
  const [isReporting, report] = useState(false)
  // No field of a repair is called "actions". The cell ignores its value and hands the whole row
  // to RepairActions.
  const actions: TableColumn<AssetRepair> = {
    key: 'actions',
    label: 'Aksi',
    align: 'right',
    render: (_, repair) => <RepairActions repair={repair} />,
  }
  // Whoever may not write gets no actions column at all, rather than one with empty cells. The
  // cards make the same check for themselves, so a change of this rule belongs in both places.
  const { layout, columnsTool } = useColumns(() => (mayWrite ? [...columns, actions] : columns))
  return (
    <div className="flex flex-col gap-2 lg:gap-3">
      <PageFigures
        isLoading={stats.isLoading}
        stats={[
          { title: 'Sedang Diperbaiki', value: stats.data?.inProgress ?? '-', icon: <Wrench /> },
          { title: 'Selesai Diperbaiki', value: stats.data?.completed ?? '-', icon: <CircleCheck /> },
          { title: 'Total Biaya', value: formatRupiah(stats.data?.totalCost), icon: <Wallet /> },
        ]}
      />
      <FailedRead query={stats} name="Jumlah perbaikan" />
      <Card>
        <Table
          data={repairs}
          name="Perbaikan"
          {...layout}
          card={(repair) => <RepairCard repair={repair}>{mayWrite && <RepairActions repair={repair} />}</RepairCard>}
          toolbarLeft={
            <>
              <DebouncedSearchInput
                placeholder="Cari aset atau teknisi..."
                value={filter.search}
                onChange={(search) => narrow({ search })}
              />
              <Filters count={Number(!!filter.status)} onClear={() => narrow({ status: '' })}>
                <Select
                  aria-label="Status"
                  className="md:w-44"
                  options={choices}
                  value={filter.status}
                  onChange={(status) => narrow({ status })}
                />
              </Filters>
            </>
          }
          toolbarRight={
            <>
              <ListTools tools={[columnsTool]} />
              {mayReport && (
                <AppButton onClick={() => report(true)}>
                  <Plus aria-hidden /> Lapor Perbaikan
                </AppButton>
              )}
            </>
          }
          emptyMessage={<NoRows name="perbaikan" icon={Wrench} onClear={isNarrowed && clear} />}
          {...paging}
        />
      </Card>
      <OnDemand>{isReporting && <RepairForm onClose={() => report(false)} />}</OnDemand>
    </div>
  )
}

/**
 * How one repair status looks, in its badge and in the status filter.
 */
type Look = { label: string; colour: BadgeVariant; icon: LucideIcon }

/**
 * Typed by string so that whatever status a record carries can be looked up, while the satisfies
 * clause makes the compiler ask for an entry for each RepairStatus. A status added to that type
 * without a look here no longer compiles.
 */
const statuses: Record<string, Look> = {
  PROSES: { label: 'Dalam Perbaikan', colour: 'amber', icon: Wrench },
  SELESAI: { label: 'Selesai', colour: 'emerald', icon: CircleCheck },
  BATAL: { label: 'Dibatalkan', colour: 'red', icon: CircleX },
} satisfies Record<RepairStatus, Look>

/**
 * Built from the looks, so a new status turns up in the filter by itself, in the order in which it
 * is written there.
 */
const choices = [
  { value: '', label: 'Semua status' },
  ...Object.entries(statuses).map(([value, { label }]) => ({ value, label })),
]

function Status({ status }: { status: string }) {
  // A status without a look gives undefined. The badge then has no icon and shows the code itself,
  // so "TUNDA" would read TUNDA instead of breaking the row.
  const known = statuses[status]
  return (
    <Badge variant={known?.colour}>
      {known && <known.icon aria-hidden />}
      {known?.label ?? status}
    </Badge>
  )
}

/**
 * Number turns null, an empty string, 0 and "0" into 0, and text that is no number into NaN. All
 * of these count as false and show a dash, while "150000" goes on to be formatted.
 */
const costOf = (biaya: AssetRepair['biaya']) => (Number(biaya) ? formatRupiah(biaya) : '-')
/**
 * Takes the day alone, so it serves both as a column's render, where the row comes as a second
 * argument, and as a plain call in the card.
 */
const startOf = (day: string) => formatTanggal(day, { day: 'numeric' })

/**
 * A render gets the value under the column's key first and the whole row second. "_kode" names no
 * field of a repair, which is why that cell reads the asset from the row. The description takes
 * the width that is left and is cut off there, so a long text does not stretch the table.
 */
const columns: TableColumn<AssetRepair>[] = [
  { key: 'Asset', label: 'Aset', className: 'font-medium', render: (asset) => asset?.nama || 'Aset Tanpa Nama' },
  { key: '_kode', label: 'Kode', isExtra: true, render: (_, { Asset }) => Asset?.kode || '-' },
  {
    key: 'deskripsi',
    label: 'Deskripsi',
    className: 'w-full max-w-0 min-w-32 truncate',
    render: (text) => text || '-',
  },
  { key: 'teknisi', label: 'Teknisi', render: (name) => name || '-' },
  { key: 'tanggal_mulai', label: 'Tanggal Mulai', className: 'whitespace-nowrap', render: startOf },
  { key: 'biaya', label: 'Biaya', align: 'right', className: 'whitespace-nowrap', render: costOf },
  { key: 'status', label: 'Status', render: (status) => <Status status={status} /> },
]

/**
 * The status badge shows once: in the line under the title while the repair is open or cancelled,
 * and inside the unfolded part when it is finished. The children are the row actions, or false for
 * those who may not write, which React renders as nothing.
 */
const RepairCard = ({ repair, children }: { repair: AssetRepair; children: ReactNode }) => (
  <UnfoldingCard
    title={repair.Asset?.nama || 'Aset Tanpa Nama'}
    line={
      <>
        {repair.status !== 'SELESAI' && <Status status={repair.status} />} {startOf(repair.tanggal_mulai)}
        {repair.deskripsi && ` • ${repair.deskripsi}`}
      </>
    }
  >
    <p className="flex items-center justify-between gap-2 text-xs text-muted">
      {repair.Asset?.kode || '-'} {repair.status === 'SELESAI' && <Status status={repair.status} />}
    </p>
    <CardFacts
      facts={{
        Teknisi: repair.teknisi || '-',
        'Tanggal Mulai': startOf(repair.tanggal_mulai),
        'Biaya Perbaikan': costOf(repair.biaya),
        Deskripsi: repair.deskripsi ? <i>{repair.deskripsi}</i> : undefined,
      }}
    />
    {children}
  </UnfoldingCard>
)
