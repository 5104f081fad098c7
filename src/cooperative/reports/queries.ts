/*
 * Pairs the report requests with their cache keys, ready to be handed to a query hook. A key is
 * built from the values its request depends on, so a changed filter reads another cache entry
 * instead of the old answer.
 */
import { keepPreviousData, queryOptions } from '@tanstack/react-query'

import type { StockInFilter } from '@/cooperative/purchases/rules'
import { coopQueryKeys } from '@/cooperative/rules'

import { storeReportApi } from './api'
import type { Period, SalesFilter, SalesSpan } from './rules'

const keys = coopQueryKeys

export const storeReportQueries = {
  summary: (period: Period, paymentMethod: string) =>
    queryOptions({
      queryKey: keys.salesSummary(period.startDate, period.endDate, paymentMethod),
      queryFn: () => storeReportApi.summary({ ...period, paymentMethod }),
    }),
  // All six fields of the filter belong in the key; leaving one out would let two different
  // filters share an entry. While a new page or search loads, keepPreviousData leaves the former
  // rows in place, so the table does not go empty at each turn of the page.
  sales: (filter: SalesFilter & { page: number; limit: number }) =>
    queryOptions({
      queryKey: keys.salesTransactions(
        filter.page,
        filter.limit,
        filter.startDate,
        filter.endDate,
        filter.paymentMethod,
        filter.search,
      ),
      queryFn: () => storeReportApi.sales(filter),
      placeholderData: keepPreviousData,
    }),
  topProducts: (filter: SalesSpan) =>
    queryOptions({
      queryKey: keys.salesTopProducts(filter.startDate, filter.endDate, filter.paymentMethod),
      queryFn: () => storeReportApi.topProducts(filter),
    }),
  daily: (filter: SalesSpan) =>
    queryOptions({
      queryKey: keys.salesDaily(filter.startDate, filter.endDate, filter.paymentMethod),
      queryFn: () => storeReportApi.daily(filter),
    }),
  // The API function is passed directly, as it takes no argument. Those with a filter need a
  // closure, or they would receive the query's context in its place.
  stock: () => queryOptions({ queryKey: keys.inventoryStock, queryFn: storeReportApi.stock }),
  valuation: () => queryOptions({ queryKey: keys.inventoryValuation, queryFn: storeReportApi.valuation }),
  purchases: (filter: StockInFilter) =>
    queryOptions({
      queryKey: keys.inventoryPurchases(filter.startDate, filter.endDate, filter.supplier),
      queryFn: () => storeReportApi.purchases(filter),
    }),
}
