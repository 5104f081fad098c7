import { keepPreviousData, queryOptions } from '@tanstack/react-query'

import type { StockInFilter } from '@/cooperative/purchases/rules'
import { coopQueryKeys } from '@/cooperative/rules'

import { storeReportApi } from './api'
import type { Period, SalesFilter } from './rules'

const keys = coopQueryKeys

export const storeReportQueries = {
  summary: (period: Period, paymentMethod: string) =>
    queryOptions({
      queryKey: keys.salesSummary(period.startDate, period.endDate, paymentMethod),
      queryFn: () => storeReportApi.summary({ ...period, paymentMethod }),
    }),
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
  topProducts: (period: Period) =>
    queryOptions({
      queryKey: keys.salesTopProducts(period.startDate, period.endDate),
      queryFn: () => storeReportApi.topProducts(period),
    }),
  daily: (period: Period) =>
    queryOptions({
      queryKey: keys.salesDaily(period.startDate, period.endDate),
      queryFn: () => storeReportApi.daily(period),
    }),
  stock: () => queryOptions({ queryKey: keys.inventoryStock, queryFn: storeReportApi.stock }),
  valuation: () => queryOptions({ queryKey: keys.inventoryValuation, queryFn: storeReportApi.valuation }),
  purchases: (filter: StockInFilter) =>
    queryOptions({
      queryKey: keys.inventoryPurchases(filter.startDate, filter.endDate, filter.supplier),
      queryFn: () => storeReportApi.purchases(filter),
    }),
}
