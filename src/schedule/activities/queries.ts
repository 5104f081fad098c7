import { queryOptions } from '@tanstack/react-query'

import { getGuruTimeOffByGuru } from './api'

/** Saving replaces the whole list, so it is never edited from an earlier read. */
export const timeOffQuery = (guruId: string) =>
  queryOptions({ queryKey: ['guru-time-off', guruId], queryFn: () => getGuruTimeOffByGuru(guruId), gcTime: 0 })
