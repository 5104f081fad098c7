import { useQuery } from '@tanstack/react-query'

import { useRights } from '@/core/rights'
import { hubinQueries } from '@/internship/queries'

/** The office's figures and its audit trail, for those who may see them. */
export function useOffice(refetchInterval: number | false = false) {
  // The principal's own dashboard leads here.
  const mayRead = useRights({ read: 'dashboard.view.hubin' }, 'isKepsek').read
  return {
    mayRead,
    stats: useQuery({ ...hubinQueries.stats(), enabled: mayRead, refetchInterval }),
    activities: useQuery({ ...hubinQueries.activities(), enabled: mayRead, refetchInterval }),
  }
}
