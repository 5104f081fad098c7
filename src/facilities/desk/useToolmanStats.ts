/*
 * Settles the tool keeper's four figures and passes on the three list queries for the panels. A
 * server figure is preferred even when it is 0, because ?? gives way to null and undefined alone.
 */
import { useQuery } from '@tanstack/react-query'

import { dashboardApi } from '@/dashboards/api'
import { assetQueries, loanQueries, repairQueries } from '@/facilities/queries'

/** Four reads, each of which may fail alone. A figure that does not come is worked out from the lists. */
export function useToolmanStats() {
  const server = useQuery({
    queryKey: ['sarpras-assets', 'toolman'],
    queryFn: () => dashboardApi.getToolmanStats(),
    meta: { shows: ['sarpras-loans', 'sarpras-repairs'], readOnWaking: true },
  })
  const loans = useQuery(loanQueries.out())
  const repairs = useQuery(repairQueries.list({ status: 'PROSES', limit: 5 }))
  // One row is enough, since the desk uses this list for its total.
  const inventory = useQuery(assetQueries.list({ limit: 1 }))
  const [out, total] = [loans.data?.total, inventory.data?.total]
  // With 4 assets and 9 out this gives 0, not -5; if either is unread it stays undefined.
  const left = out === undefined || total === undefined ? undefined : Math.max(0, total - out)
  return {
    tools_borrowed: server.data?.tools_borrowed ?? out,
    tools_available: server.data?.tools_available ?? left,
    damaged_reports: server.data?.damaged_reports ?? repairs.data?.total,
    total_tools: server.data?.total_tools ?? total,
    loans,
    repairs,
    inventory,
  }
}

export type ToolmanStats = ReturnType<typeof useToolmanStats>
