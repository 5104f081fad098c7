import { queryOptions } from '@tanstack/react-query'

import { fetchActiveSystemConfig } from '@/core/systemConfig'

/** For forms, which must begin with what is stored now. */
export const storedConfigQuery = () =>
  queryOptions({
    queryKey: ['system-config', 'stored'],
    queryFn: async () => (await fetchActiveSystemConfig()) ?? {},
    staleTime: 0,
  })
