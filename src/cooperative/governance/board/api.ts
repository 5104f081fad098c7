import { getList } from '@/core/lists'
import { apiRequest } from '@/core/request'

import type { CoopCriticalStockItem, CoopDashboardStats } from './rules'

export const boardApi = {
  /** The year is that of the trend and the profit's estimate; all else is as of today. */
  stats: async (year?: number) =>
    (await apiRequest<CoopDashboardStats | null>('get', '/cooperative/dashboard/stats', { params: { year } })).data ??
    {},
  criticalStock: () => getList<CoopCriticalStockItem>('/cooperative/dashboard/critical-stock'),
}
