import { useQuery } from '@tanstack/react-query'

import { hubinQueries } from '@/internship/queries'
import { withDefaults } from '@/internship/settings/rules'

const usualPolicy = withDefaults({})

/** What the school asks of visits in that year; the usual where its settings cannot be read. */
export function useVisitPolicy(yearId?: string | null) {
  const { data, isLoading, refetch } = useQuery({ ...hubinQueries.settings(yearId || undefined), staleTime: 300_000 })
  return { policy: data ?? usualPolicy, isLoading, isError: false, refetch }
}
