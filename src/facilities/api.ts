import { getList } from '@/core/lists'

import type { Ruangan } from './rules'

export const sarprasApi = {
  getLocations: () => getList<Ruangan>('/sarpras/locations'),
}
