import { queryOptions } from '@tanstack/react-query'

import { dashboardApi } from './api'

/** The signed-in teacher's open duties. */
export const actionHubQuery = () =>
  queryOptions({ queryKey: ['action-hub'], meta: { shows: ['sesi'] }, queryFn: dashboardApi.getMyActionHub })

/** The staff office's figures. */
export const kepegawaianStatsQuery = () =>
  queryOptions({
    queryKey: ['kepegawaian-stats'],
    meta: { shows: ['guru', 'guru-docs'] },
    queryFn: () => dashboardApi.getKepegawaianStats(),
  })
