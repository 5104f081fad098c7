/*
 * Pairs each store read with its cache key, so that screens using the same query share one cached
 * answer.
 */
import { queryOptions } from '@tanstack/react-query'

import { coopQueryKeys } from '@/cooperative/rules'

import { opnameApi, productApi, productCategoryApi } from './api'

export const productQueries = {
  // Counts as fresh for 30 seconds, and stays cached for five minutes after its last user is gone.
  list: () =>
    queryOptions({
      queryKey: coopQueryKeys.productsCatalog,
      queryFn: productApi.list,
      staleTime: 30_000,
      gcTime: 300_000,
    }),
  categories: () => queryOptions({ queryKey: coopQueryKeys.categories, queryFn: productCategoryApi.list }),
}

export const movementsQuery = (id: string) =>
  queryOptions({ queryKey: coopQueryKeys.productLogs(id), queryFn: () => productApi.movements(id) })

export const opnameQuery = () => queryOptions({ queryKey: coopQueryKeys.opnameHistory, queryFn: opnameApi.list })
