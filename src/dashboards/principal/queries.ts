/*
 * Defines the principal's reads as ready query options, so tabs that ask for the same figures
 * share one cache entry. `figures` gives each a key under a common prefix, through which the group
 * can be matched together.
 */
import { queryOptions } from '@tanstack/react-query'

import type { Kind } from '@/core/cache'
import { dashboardApi } from '@/dashboards/api'

/**
 * Names must be unique here, as the last key part is all that tells the entries apart.
 */
const figures = <Data>(name: string, queryFn: () => Promise<Data>, ...shows: Kind[]) =>
  queryOptions({ queryKey: ['dashboard-overview', 'division', name], queryFn, meta: { shows, readOnWaking: true } })

export const principalQueries = {
  /** All of them: the heads of two tabs count the list. */
  escalations: () => figures('escalations', () => dashboardApi.getKepsekEscalations(100), 'violation'),
  violations: () => figures('violations', dashboardApi.getViolationStats, 'violation'),
  supervision: () => figures('supervision', () => dashboardApi.getSupervisionSchedule(), 'supervisi'),
  facilities: () => figures('facilities', () => dashboardApi.getSarprasStats()),
  industry: () => figures('industry', () => dashboardApi.getHubinStats()),
  careers: () => figures('careers', () => dashboardApi.getBkkStats()),
  office: () => figures('office', () => dashboardApi.getTUStats()),
}
