import { useQuery } from '@tanstack/react-query'

import { useRights } from '@/core/rights'
import { hubinQueries } from '@/internship/queries'

/** The office's figures and its audit trail, for those who may see them. */
export function useOffice(refetchInterval: number | false = false) {
  const enabled = useRights({ read: 'dashboard.view.hubin' }).read
  return {
    mayRead: enabled,
    stats: useQuery({ ...hubinQueries.stats(), enabled, refetchInterval }),
    activities: useQuery({ ...hubinQueries.activities(), enabled, refetchInterval }),
  }
}
