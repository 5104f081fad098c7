/*
 * Talks to the server about suppliers and goods received, and turns raw answers into the types of
 * the rules. Lists pass through a cleaner that fills gaps and runs money through amountOf, so
 * screens need no checks for missing text. New receipts go through postMoney, unlike the supplier
 * writes, which use apiRequest directly.
 */
import { postMoney, STORE } from '@/cooperative/api'
import { amountOf } from '@/cooperative/savings/rules'
import { getList } from '@/core/lists'
import { chosen, fill, type Raw } from '@/core/records'
import { apiRequest } from '@/core/request'

import {
  EMPTY_SUPPLIER_FORM,
  type CoopStockIn,
  type CoopSupplier,
  type StockInFilter,
  type StockInRequest,
  type SupplierFormValues,
} from './rules'

const suppliers = '/cooperative/suppliers'

/**
 * The order matters: totalValue stands after the spread, so the converted amount replaces the one
 * that fill took over.
 */
const cleanSupplier = (raw: Raw<CoopSupplier>): CoopSupplier => ({
  ...fill<CoopSupplier>(raw, { ...EMPTY_SUPPLIER_FORM, isActive: true, totalPurchases: 0, totalValue: 0 }),
  totalValue: amountOf(raw.totalValue),
})

const cleanStockIn = (raw: Raw<CoopStockIn>): CoopStockIn => ({
  id: raw.id,
  date: raw.date ?? '',
  supplier: raw.supplier ?? '',
  invoiceNumber: raw.invoiceNumber ?? '',
  paymentMethod: raw.paymentMethod ?? '',
  notes: raw.notes ?? '',
  shippingFee: amountOf(raw.shippingFee),
  items: (raw.items ?? []).map((item) => ({ ...item, costPrice: amountOf(item.costPrice) })),
})

export const supplierApi = {
  list: () => getList(suppliers, { clean: cleanSupplier }),
  create: async (data: SupplierFormValues) =>
    cleanSupplier((await apiRequest<Raw<CoopSupplier>>('post', suppliers, { data, bare: true })).data),
  // The id is split off for the path and is not part of the body.
  update: ({ id, ...data }: SupplierFormValues & { id: string; isActive?: boolean }) =>
    apiRequest('put', `${suppliers}/${id}`, { data, bare: true }),
  deactivate: ({ id }: { id: string }) => apiRequest('delete', `${suppliers}/${id}`, { bare: true }),
}

export const stockInApi = {
  list: (filter: StockInFilter) => getList(`${STORE}/stock-in`, { params: chosen(filter), clean: cleanStockIn }),
  create: (data: StockInRequest) => postMoney(`${STORE}/stock-in`, data),
}
