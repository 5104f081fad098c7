import { queryOptions } from '@tanstack/react-query'

import { stagingApi } from './api'

export const stagingQueries = {
  list: () => queryOptions({ queryKey: ['rapor-staging', 'list'], queryFn: stagingApi.listStagingSheets }),
  preview: (id: string) =>
    queryOptions({ queryKey: ['rapor-staging', 'preview', id], queryFn: () => stagingApi.getStagingPreview(id) }),
  /** Never from the cache: choices are made on it, and the school's records may have changed since. */
  preSync: (id: string) =>
    queryOptions({
      queryKey: ['rapor-staging', 'pre-sync', id],
      queryFn: () => stagingApi.getStagingPreSyncReport(id),
      gcTime: 0,
    }),
}
