/*
 * Lays out the operational view of the desk from figures, stock and announcements already read
 * elsewhere. Rights derived from `canAccess` choose the tiles, quick actions and panels, and
 * `post` moves an officer's own work to the front. Tiles, actions and the stock card lead onward
 * through `onTabSelect`, which takes the id of a desk section. On narrow screens the parts stack;
 * on wide ones the trend and loan panels take two of three columns beside the notices.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import clsx from 'clsx'

import type { CoopAnnouncement } from '@/cooperative/portal/rules'
import { HubActionGrid, HubBentoGrid, HubCard } from '@/ui/cards/Hub'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'

import { CoopLoanLiquidityPanel } from './CoopLoanLiquidityPanel'
import { CoopPendingApprovalsStrip, CoopRatReadinessBanner } from './notices'
import { boardAccess, type CanAccess, type CoopCriticalStockItem, type CoopDashboardStats } from './rules'
import { kpiCells, ownFirst, quickActions } from './tiles'
import { TrendChart } from './TrendChart'

type Props = {
  stats: CoopDashboardStats
  announcements?: CoopAnnouncement[]
  /**
   * The whole query, because the stock card words loading, failure and an empty list differently.
   */
  criticalStock: UseQueryResult<CoopCriticalStockItem[]>
  onTabSelect: (section: string) => void
  canAccess?: CanAccess
  /** An officer's `sidebarCode`: the own work stands first. */
  post?: string
}

export function CoopExecutiveOverview(props: Props) {
  // The empty default for `post` names no post, for callers that have no officer profile to pass.
  const { stats, announcements = [], criticalStock, onTabSelect, canAccess, post = '' } = props
  const may = boardAccess(canAccess)
  // Undefined until the stock is read, which keeps "not known yet" apart from 0 critical items.
  const critical = criticalStock.data?.length
  // Ordered by the section each tile opens, so tiles for the officer's own post lead. The plain
  // badge value from `kpiCells` is wrapped for display here, and a cell without one stays without.
  const cells = ownFirst(post, kpiCells(stats, may, critical), ({ opens }) => opens).map((cell) => ({
    ...cell,
    badge: cell.badge && <Badge variant="warning">{cell.badge}</Badge>,
    onClick: () => onTabSelect(cell.opens),
  }))
  // Same ordering as the tiles, by the action's own id. The filter then compares ids with what the
  // remaining tiles open: if a tile opens `pinjaman`, the action `pinjaman` is dropped, so no
  // section is offered twice.
  const actions = ownFirst(post, quickActions(stats, may, critical), ({ id }) => id)
    // The figures above open theirs, and so do the stock warnings.
    .filter(({ id }) => id !== 'produk' && !cells.some(({ opens }) => opens === id))
    .map((action) => ({ ...action, onClick: () => onTabSelect(action.id) }))
  // One of these rights is enough for the chart, which receives `may` as well.
  const hasTrend = may.savings || may.loans || may.sales
  // The loan and liquidity panel serves two areas, so either right brings it up.
  const hasPanels = may.loans || may.accounting
  // Exactly three tiles stand in three columns; other counts use two. If neither trend nor panels
  // may be shown, the notices column spans the full width instead of leaving two columns empty.
  // For the post `TOKO KOP` that column comes first below the `xl` width, which puts the stock
  // warnings ahead of the charts. Of the announcements, the first three are listed.
  return (
    <>
      <CoopPendingApprovalsStrip
        pendingLoans={stats.pendingLoans}
        pendingMembers={stats.pendingMembers}
        showLoans={may.loanApproval}
        showMembers={may.verification}
      />
      {cells.length > 0 && (
        <HubCard noPadding>
          <HubBentoGrid cells={cells} columns={cells.length === 3 ? 3 : 2} />
        </HubCard>
      )}
      {/* Beside the side menu they would stand twice. */}
      {actions.length > 0 && (
        <HubCard className="lg:hidden">
          <HubActionGrid variant="slider" items={actions} />
        </HubCard>
      )}
      {may.meeting && stats.activePeriod && (
        <CoopRatReadinessBanner
          totalActiveMembers={stats.activeMembers ?? stats.totalMembers}
          fiscalYear={stats.activePeriod.year}
        />
      )}
      <div className="grid grid-cols-1 items-start gap-3 xl:grid-cols-3">
        {(hasTrend || hasPanels) && (
          <div className="grid grid-cols-1 gap-3 xl:col-span-2">
            {hasTrend && <TrendChart points={stats.monthlyTrend} access={may} />}
            {hasPanels && <CoopLoanLiquidityPanel stats={stats} />}
          </div>
        )}
        <div
          className={clsx(
            'grid grid-cols-1 gap-3',
            !hasTrend && !hasPanels && 'xl:col-span-3',
            post === 'TOKO KOP' && 'max-xl:order-first',
          )}
        >
          {may.catalogue && (
            <HubCard title="Peringatan Stok Toko" actionLabel="Lihat Semua" onAction={() => onTabSelect('produk')}>
              <StockWarnings stock={criticalStock} />
            </HubCard>
          )}
          {announcements.length > 0 && (
            <HubCard title="Pengumuman Koperasi">
              <ul className="grid grid-cols-1 gap-2 wrap-break-word">
                {announcements.slice(0, 3).map(({ id, title, content }) => (
                  <li key={id}>
                    <p className="font-medium">{title}</p>
                    <p className="line-clamp-2 text-sm text-muted">{content}</p>
                  </li>
                ))}
              </ul>
            </HubCard>
          )}
        </div>
      </div>
    </>
  )
}

function StockWarnings({ stock }: { stock: Props['criticalStock'] }) {
  // Tested before the data, so a failed refresh replaces the list even when older items are still
  // held.
  if (stock.isError) return <FailedRead query={stock} name="Stok toko" />
  // Covers two cases told apart by `data`: undefined means the stock is still being checked, an
  // empty array means no item is critical.
  if (!stock.data?.length)
    return <p className="text-muted">{stock.data ? 'Seluruh persediaan barang toko aman' : 'Memeriksa stok...'}</p>
  // Shows the first five in the order given; with eight items, three are reached only through the
  // card's link to the products. The field `stock` is renamed to `left` because the prop already
  // has that name.
  return (
    <ul className="grid grid-cols-1 gap-2">
      {stock.data.slice(0, 5).map(({ id, name, stock: left, status }) => (
        <li key={id} className="flex items-center justify-between gap-2">
          <div className="min-w-0">
            <p className="truncate font-medium">{name}</p>
            <p className="text-sm text-muted">Sisa: {left} unit</p>
          </div>
          <Badge variant={status === 'HABIS' ? 'danger' : 'warning'}>{status}</Badge>
        </li>
      ))}
    </ul>
  )
}
