/*
 * Ties each savings read to its cache key, so that components asking for the same list share one
 * result.
 */
import { queryOptions } from '@tanstack/react-query'

import { coopQueryKeys } from '@/cooperative/rules'

import { savingCategoryApi, savingsApi } from './api'

export const savingsQueries = {
  list: () => queryOptions({ queryKey: coopQueryKeys.savingsList, queryFn: savingsApi.list }),
  categories: () =>
    queryOptions({ queryKey: coopQueryKeys.savingCategories, queryFn: savingCategoryApi.all, staleTime: 30_000 }),
}
