import { keepPreviousData, queryOptions } from '@tanstack/react-query'

import { systemUpdateApi } from './api'

const PAUSE = 2000

export const updateQueries = {
  /** Read anew when an update begins or ends. */
  check: (isUpdating: boolean) =>
    queryOptions({
      queryKey: ['system-update', 'check', isUpdating],
      queryFn: async () => (await systemUpdateApi.check()).data,
      placeholderData: keepPreviousData,
      staleTime: 0,
    }),
  /** Followed while an update runs, and after a restart until the server answers again. */
  status: (awaitedAfter: number) =>
    queryOptions({
      queryKey: ['system-update', 'status'],
      queryFn: async () => (await systemUpdateApi.status()).data,
      staleTime: 0,
      refetchInterval: ({ state }) => (state.data?.state === 'RUNNING' || state.dataUpdatedAt < awaitedAfter) && PAUSE,
    }),
}
