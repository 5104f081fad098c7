import { getList } from '@/core/lists'
import { getRecord, present } from '@/core/records'

import type { CoopCriticalStockItem, CoopDashboardStats } from './rules'

export const boardApi = {
  /** The year is that of the trend and the profit's estimate; all else is as of today. */
  stats: async (year?: number): Promise<CoopDashboardStats> =>
    present(await getRecord<CoopDashboardStats>('/cooperative/dashboard/stats', { params: { year } })),
  criticalStock: () => getList<CoopCriticalStockItem>('/cooperative/dashboard/critical-stock'),
}
