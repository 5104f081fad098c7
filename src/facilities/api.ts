import { extractListFromResponse } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { Ruangan } from './rules'

export const sarprasApi = {
  getLocations: async () => extractListFromResponse<Ruangan>(await apiRequest('get', '/sarpras/locations')),
}
