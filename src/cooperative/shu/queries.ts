/*
 * Pairs each SHU read with its cache key. The config and the list of years count as fresh for five
 * minutes, unless a write invalidates them sooner.
 */
import { queryOptions } from '@tanstack/react-query'

import { coopQueryKeys } from '@/cooperative/rules'

import { shuApi } from './api'

export const shuQueries = {
  config: () => queryOptions({ queryKey: coopQueryKeys.shuConfig, queryFn: shuApi.getConfig, staleTime: 300_000 }),
  periods: () => queryOptions({ queryKey: coopQueryKeys.shuPeriods, queryFn: shuApi.getPeriods, staleTime: 300_000 }),
  // The id goes into the key, so that one year's detail is not shown for another.
  period: (id: string) =>
    queryOptions({ queryKey: coopQueryKeys.shuPeriodDetail(id), queryFn: () => shuApi.getPeriod(id) }),
  myHistory: () => queryOptions({ queryKey: coopQueryKeys.shuMyHistory, queryFn: shuApi.getMyHistory }),
  myEstimate: () => queryOptions({ queryKey: ['coop-shu', 'my-estimate'], queryFn: shuApi.getMyEstimate }),
}
