import type { GerbangDashboardStats } from '@/attendance/capture/post/rules'
import { quietly } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { ActionHub, StaffDashboardStats } from './rules'

export const dashboardApi = {
  getGerbangDashboardStats: async () =>
    (await apiRequest<GerbangDashboardStats | null>('get', '/dashboard/gerbang/stats')).data ?? {},
  getMyActionHub: async (): Promise<ActionHub> => {
    const { data } = await apiRequest<Partial<ActionHub> | null>('get', '/dashboard/my-action-hub', quietly)
    return { summary: { total: 0, critical: 0, today: 0, upcoming: 0, ...data?.summary }, actions: data?.actions ?? [] }
  },
  /** A group that the server leaves out is missing here too: a zero would claim to be known. */
  getKepegawaianStats: async () =>
    (await apiRequest<Partial<StaffDashboardStats> | null>('get', '/dashboard/kepegawaian/stats', quietly)).data ?? {},
}
