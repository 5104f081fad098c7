import { queryOptions } from '@tanstack/react-query'

import { dashboardApi } from './api'

/** The signed-in teacher's open duties. */
export const actionHubQuery = () =>
  queryOptions({ queryKey: ['my-action-hub-dashboard'], queryFn: dashboardApi.getMyActionHub })

/** The staff office's figures. */
export const kepegawaianStatsQuery = () =>
  queryOptions({ queryKey: ['kepegawaian-dashboard-stats'], queryFn: dashboardApi.getKepegawaianStats })
