import { getList } from '@/core/lists'
import { getRecord } from '@/core/records'

import type { CoopCriticalStockItem, CoopDashboardStats } from './rules'

export const boardApi = {
  /** The year is that of the trend and the profit's estimate; all else is as of today. */
  stats: (year?: number) => getRecord<CoopDashboardStats>('/cooperative/dashboard/stats', { params: { year } }),
  criticalStock: () => getList<CoopCriticalStockItem>('/cooperative/dashboard/critical-stock'),
}
