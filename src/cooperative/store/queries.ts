/*
 * Pairs the store's reads with their cache keys. Products count as fresh for 30 seconds, and an
 * unused list is kept for five minutes.
 */
import { queryOptions, skipToken } from '@tanstack/react-query'

import { coopQueryKeys } from '@/cooperative/governance/rules'

import { storeApi } from './api'

export const storeQueries = {
  products: () =>
    queryOptions({
      queryKey: coopQueryKeys.productsCatalog,
      queryFn: storeApi.products,
      staleTime: 30_000,
      gcTime: 300_000,
    }),
  categories: () => queryOptions({ queryKey: coopQueryKeys.categories, queryFn: storeApi.categories }),
  /** What the signed-in member has bought, the latest first. */
  ownSales: () => queryOptions({ queryKey: coopQueryKeys.posHistory, queryFn: storeApi.ownSales }),
  // With no member chosen, `skipToken` keeps the query from running; the id in the key separates
  // the members' balances.
  pointsOf: (memberId?: string) =>
    queryOptions({
      queryKey: ['coop-points', 'balance', memberId],
      queryFn: memberId ? () => storeApi.pointsOf(memberId) : skipToken,
    }),
}
