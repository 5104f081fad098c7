/*
 * Pairs each list with its cache key, so that screens asking for the same data share one entry.
 */
import { keepPreviousData, queryOptions } from '@tanstack/react-query'

import { coopQueryKeys } from '@/cooperative/rules'

import { stockInApi, supplierApi } from './api'
import type { StockInFilter } from './rules'

export const suppliersQuery = () => queryOptions({ queryKey: coopQueryKeys.suppliers, queryFn: supplierApi.list })

/**
 * Each filter has its own entry, fresh for five minutes; the former rows stay visible while a new
 * filter loads.
 */
export const stockInQuery = (filter: StockInFilter) =>
  queryOptions({
    queryKey: coopQueryKeys.stockInHistory(filter.supplier, filter.startDate, filter.endDate),
    queryFn: () => stockInApi.list(filter),
    staleTime: 300_000,
    placeholderData: keepPreviousData,
  })
