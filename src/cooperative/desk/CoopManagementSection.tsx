/*
 * Stacks the management view: pending approvals, key figures, bookkeeping links, trend, liquidity
 * and the meeting banner. It holds no state and passes the same figures down to each part. The key
 * figures are drawn without `access`, so all four cards appear; `BoardHome` offers the switch to
 * this view only to officers with the rights to all four.
 */
import { formatJamZona } from '@/core/zoned'

import { CoopExecutiveKpiCards } from './CoopExecutiveKpiCards'
import { CoopLoanLiquidityPanel } from './CoopLoanLiquidityPanel'
import { ButtonLink, CoopPendingApprovalsStrip, CoopRatReadinessBanner } from './notices'
import type { BoardAccess, CoopDashboardStats } from './rules'
import { TrendChart } from './TrendChart'

/**
 * `readAt` is the query's `dataUpdatedAt` in milliseconds.
 */
type Props = { stats: CoopDashboardStats; readAt: number; access: BoardAccess }

/** The cooperative's standing, for those who answer for all of it. */
export const CoopManagementSection = ({ stats, readAt, access }: Props) => (
  <>
    <CoopPendingApprovalsStrip
      pendingLoans={stats.pendingLoans}
      pendingMembers={stats.pendingMembers}
      showLoans={access.loanApproval}
      showMembers={access.verification}
    />
    <CoopExecutiveKpiCards stats={stats} />
    <CoopQuickActionBar access={access} readAt={readAt} />
    <TrendChart points={stats.monthlyTrend} access={access} />
    <CoopLoanLiquidityPanel stats={stats} />
    {access.meeting && stats.activePeriod && (
      <CoopRatReadinessBanner
        totalActiveMembers={stats.activeMembers ?? stats.totalMembers}
        fiscalYear={stats.activePeriod.year}
      />
    )}
  </>
)

/**
 * Only the surplus link depends on a right. React Query reports 0 for data never fetched, so the
 * check on `readAt` avoids printing a time from 1970.
 */
const CoopQuickActionBar = ({ access, readAt }: Omit<Props, 'stats'>) => (
  <nav aria-label="Pembukuan" className="flex flex-wrap items-center gap-2 max-lg:px-gutter">
    <ButtonLink to="/cooperative/accounting">Laporan Keuangan</ButtonLink>
    <ButtonLink to="/cooperative/cash-bank">Kas & Bank</ButtonLink>
    <ButtonLink to="/cooperative/chart-of-accounts">Bagan Akun</ButtonLink>
    {access.shu && <ButtonLink to="/cooperative/shu">Sisa Hasil Usaha</ButtonLink>}
    {readAt > 0 && <span className="ml-auto text-sm text-muted">Diperbarui {formatJamZona(new Date(readAt))}</span>}
  </nav>
)
