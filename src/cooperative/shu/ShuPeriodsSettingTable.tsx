/*
 * Lists the cooperative's fiscal years with revenue, expense and surplus, and offers opening,
 * activating, deleting and adding one. The rows come from `shuQueries.periods`, and each is drawn
 * both as table columns and as a card. Activating and deleting go through `useRowAction`, which
 * pairs the write with the wording of its confirmation. `useShuRights` and the role flags,
 * together with the state of the row, decide which actions are offered.
 */
import { CalendarCheck, Eye, Trash2 } from 'lucide-react'
import { lazy, useState } from 'react'
import { useNavigate } from 'react-router'

import { formatLedgerRupiah } from '@/cooperative/rules'
import { useLiveQuery } from '@/core/live'
import { useRoleFlags } from '@/core/rights'
import { AddButton } from '@/ui/data/AddButton'
import { RowActions } from '@/ui/data/RowActions'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { periodDays, PeriodStatus } from './PeriodStatus'
import { shuQueries } from './queries'
import { isClosed, surplusOf, type ShuPeriod } from './rules'
import { useShuRights } from './state'
import { useDeletePeriod, useSetActivePeriod } from './writes'

/**
 * Split from the table's own code: it is fetched when the form is first rendered, not with the
 * list.
 */
const PeriodFormModal = lazy(() => import('./PeriodFormModal'))

/**
 * `as const` keeps `align` the literal 'right'; a plain object would widen it to string when
 * spread into the columns.
 */
const amount = { align: 'right', className: 'whitespace-nowrap tabular-nums' } as const

const columns: TableColumn<ShuPeriod>[] = [
  {
    key: 'year',
    label: 'Periode',
    render: (year, period) => (
      <>
        <p className="font-medium">Tahun Buku {year}</p>
        <p className="text-xs text-muted">{periodDays(period)}</p>
      </>
    ),
  },
  { key: 'totalRevenue', label: 'Pendapatan', ...amount, render: formatLedgerRupiah },
  { key: 'totalExpense', label: 'Beban', ...amount, render: formatLedgerRupiah },
  {
    key: '_surplus',
    label: 'SHU Bersih',
    ...amount,
    // `_surplus` is no field of a period, so the cell value is ignored and the figure worked out
    // from the row: revenue 500 and expense 320 show 180, and a loss shows as a negative amount.
    render: (_: unknown, period: ShuPeriod) => <b>{formatLedgerRupiah(surplusOf(period))}</b>,
  },
  { key: 'status', label: 'Status', render: (_, period) => <PeriodStatus {...period} /> },
]

export default function ShuPeriodsSettingTable({ onOpen }: { onOpen?: (id: string) => void }) {
  const may = useShuRights()
  const { isKoperasiHead, isAdmin } = useRoleFlags()
  const navigate = useNavigate()
  const [isAdding, setAdding] = useState(false)
  // A parent that passes `onOpen` keeps the user where they are; otherwise the choice travels in
  // the address as `periode`. The id is encoded so that a character such as `&` cannot cut the
  // query short.
  const open = ({ id }: ShuPeriod) =>
    onOpen ? onOpen(id) : void navigate(`/cooperative/shu?periode=${encodeURIComponent(id)}`)
  const activate = useRowAction(useSetActivePeriod(), ({ year }: ShuPeriod) => ({
    title: `Jadikan ${year} tahun buku aktif?`,
    description: 'Dasbor dan laporan koperasi akan terbuka pada tahun ini.',
    confirmText: 'Jadikan Aktif',
  }))
  // The write needs only an id, but the question names the year, so the row type is stated in
  // full.
  const remove = useRowAction<ShuPeriod>(useDeletePeriod(), ({ year }) => ({
    title: `Hapus Tahun Buku ${year}?`,
    description: 'Aturan dan perhitungannya dihapus. Jurnal tidak berubah.',
    confirmText: 'Hapus',
    style: 'danger',
  }))
  return (
    <>
      <Card>
        <Table
          name="Periode SHU"
          data={useLiveQuery(shuQueries.periods(), { shortestPause: 5000 })}
          columns={columns}
          emptyMessage="Belum ada periode SHU"
          onRowClick={open}
          toolbarRight={may.calculate && <AddButton name="Periode" onClick={() => setAdding(true)} />}
          card={(period) => (
            <RowCard
              title={`Tahun Buku ${period.year}`}
              badge={<PeriodStatus {...period} />}
              onOpen={() => open(period)}
            >
              SHU {formatLedgerRupiah(surplusOf(period))}
            </RowCard>
          )}
          actions={(period) => (
            <RowActions
              name={`Tahun Buku ${period.year}`}
              buttons={1}
              actions={[
                { label: 'Lihat Detail', icon: Eye, isOnCard: true, onClick: () => open(period) },
                (isKoperasiHead || isAdmin) &&
                  !period.isActive && {
                    label: 'Jadikan Tahun Aktif',
                    icon: CalendarCheck,
                    // Offered by role, not by the rights of `useShuRights`, and not for the year
                    // that is already active.
                    onClick: () => activate.run(period),
                  },
                may.manage &&
                  !isClosed(period) && {
                    label: 'Hapus',
                    icon: Trash2,
                    isDanger: true,
                    // An approved or distributed year is closed, so deletion is offered only
                    // before that, and only with the manage right.
                    onClick: () => remove.run(period),
                  },
              ]}
            />
          )}
        />
      </Card>
      <OnDemand>{isAdding && <PeriodFormModal onClose={() => setAdding(false)} />}</OnDemand>
    </>
  )
}
