/*
 * Shows the cooperative's figures in large type on a public screen, with a clock and a button to
 * leave the mode. It reads no figures itself; a stale mark appears when the caller could not
 * refresh them. It is the default export because `BoardHome` loads it through `lazy`.
 */
import { Suspense } from 'react'

import { useNow } from '@/core/useNow'
import { formatTanggalJamZona } from '@/core/zoned'
import { TvModeToggle } from '@/navigation/embeds'
import { Badge } from '@/ui/feedback/Badge'

import { CoopExecutiveKpiCards } from './CoopExecutiveKpiCards'
import type { BoardAccess, CoopDashboardStats } from './rules'
import { TrendChart } from './TrendChart'

/**
 * `isStale` means that the figures are older ones, kept after a failed read.
 */
type Props = { stats: CoopDashboardStats; access: BoardAccess; isStale: boolean }

/** For a screen that passers-by see: totals, and nobody's name. */
export default function CoopTvMode({ stats, access, isStale }: Props) {
  const now = useNow(1000)
  // The cards filter themselves by `access`, while the chart is left out entirely without a right
  // to savings, loans or sales.
  return (
    <div className="grid grid-cols-1 gap-4 p-6">
      <header className="flex flex-wrap items-center justify-between gap-2">
        <h2 className="text-3xl font-bold">Kinerja Koperasi</h2>
        {isStale && <Badge variant="warning">Angka belum dapat diperbarui</Badge>}
        <p className="text-2xl tabular-nums">{formatTanggalJamZona(now, { weekday: 'long', month: 'long' })}</p>
      </header>
      <CoopExecutiveKpiCards stats={stats} access={access} />
      {(access.savings || access.loans || access.sales) && (
        <TrendChart points={stats.monthlyTrend} access={access} height={340} />
      )}
      <Suspense>
        <TvModeToggle variant="floating-exit" />
      </Suspense>
    </div>
  )
}
