import { apiRequest } from '@/core/request'

import type { CardConfig } from './rules'

export const studentCardConfigApi = {
  /** Nothing where the school has designed no card yet. */
  getConfig: async () => (await apiRequest<Partial<CardConfig> | null>('get', '/academic/student-card-config')).data,
  updateConfig: async (data: Partial<CardConfig>) =>
    (await apiRequest<Partial<CardConfig> | null>('put', '/academic/student-card-config', { data })).data,
}
