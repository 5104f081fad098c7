/*
 * Fetches the store's reports and sales. Filters pass through chosen before they become request
 * parameters, and answers are read as one record, a list or a page. Sales have a path of their own
 * outside the reports and go through cleanSale whether read by page or all at once.
 */
import { STORE } from '@/cooperative/api'
import type { StockInFilter } from '@/cooperative/purchases/rules'
import { cleanSale } from '@/cooperative/receipts/api'
import { getList, getPage } from '@/core/lists'
import { chosen, getRecord } from '@/core/records'

import type {
  CoopSalesSummary,
  DailySales,
  PurchaseRow,
  SalesFilter,
  SalesSpan,
  StockRow,
  TopProduct,
  Valuation,
} from './rules'

const path = (report: string) => `${STORE}/reports/${report}`

export const storeReportApi = {
  summary: (filter: SalesSpan) => getRecord<CoopSalesSummary>(path('summary'), { params: chosen(filter) }),
  sales: (filter: SalesFilter & { page: number; limit: number }) =>
    getPage(`${STORE}/sales`, { params: chosen(filter), clean: cleanSale }),
  // Reads the sales for the export in one request. Later keys win in the spread, so page 1 and the
  // limit of 2000 replace whatever the filter carried, and no more than 2000 sales are asked for.
  allSales: (filter: SalesFilter) =>
    getList(`${STORE}/sales`, { params: chosen({ ...filter, page: 1, limit: 2000 }), clean: cleanSale }),
  topProducts: (filter: SalesSpan) => getList<TopProduct>(path('top-products'), { params: chosen(filter) }),
  daily: (filter: SalesSpan) => getList<DailySales>(path('daily'), { params: chosen(filter) }),
  stock: () => getList<StockRow>(path('stock')),
  valuation: () => getRecord<Valuation>(path('valuation')),
  purchases: (filter: StockInFilter) => getList<PurchaseRow>(path('purchases'), { params: chosen(filter) }),
}
