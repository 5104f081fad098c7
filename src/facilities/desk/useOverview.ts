import { useQuery } from '@tanstack/react-query'

import { assetQueries, loanQueries, repairQueries } from '@/facilities/queries'

/** What the overview shows. Nobody stands at a wall screen to refresh it. */
export function useOverview(isTvMode: boolean) {
  const pace = { staleTime: 300_000, refetchInterval: isTvMode && 60_000 }
  return {
    stats: useQuery({ ...assetQueries.stats(), ...pace }),
    loans: useQuery({ ...loanQueries.list({ limit: 50 }), ...pace }),
    out: useQuery({ ...loanQueries.out(), ...pace }),
    repairs: useQuery({ ...repairQueries.list({ limit: 50, status: 'PROSES' }), ...pace }),
  }
}

export type Overview = ReturnType<typeof useOverview>
