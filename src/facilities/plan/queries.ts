import { queryOptions } from '@tanstack/react-query'

import { logger } from '@/core/logger'

import { createDenah, fetchDenahList, type NewPlan } from './api'

export const denahQueryKeys = {
  all: ['spasial'] as const,
  list: (params?: object) => ['spasial', 'list', ...(params ? [params] : [])] as const,
}

/** All plans. A school that has none is given `first`, if the caller names one. */
export const plansQuery = (first?: NewPlan) =>
  queryOptions({
    queryKey: denahQueryKeys.list(first),
    queryFn: async () => {
      try {
        const plans = await fetchDenahList()
        return plans.length || !first ? plans : [await createDenah(first)]
      } catch (error) {
        logger.warn('Gagal memuat denah spasial, menggunakan fallback lokal:', error)
        throw error
      }
    },
    // A save replaces all boxes: nobody must begin from an old copy.
    refetchOnMount: 'always',
  })
