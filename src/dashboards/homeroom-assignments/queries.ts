/*
 * Defines the archive search, cached per search text and stale at once.
 */
import { queryOptions } from '@tanstack/react-query'

import { skArsipApi } from './api'

export const skArsipQuery = (search: string) =>
  queryOptions({ queryKey: ['sk-arsip', search], queryFn: () => skArsipApi.getArsipList(search), staleTime: 0 })
