/*
 * Talks to the store's endpoints and turns their loose answers into the types that the screens
 * use. Products, sales and vouchers each pass through a cleaner that fills gaps and settles on one
 * name per value. The answer to a checkout goes through the same `cleanSale` as the purchase
 * history, so both can be shown alike.
 */
import { memberName } from '@/cooperative/members/rules'
import { amountOf } from '@/cooperative/savings/rules'
import { getList } from '@/core/lists'
import { dayOf, fill, getRecord, type Raw } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { CoopProduct, CoopProductCategory, CoopSale, CoopVoucher, PaymentMethod } from './rules'

export const STORE = '/cooperative/toko'

/**
 * `||` also replaces an empty unit or product type, while `??` keeps a `useStock` of false. A
 * product that does not say counts its stock.
 */
export const cleanProduct = (raw: Raw<CoopProduct>): CoopProduct => ({
  id: raw.id,
  code: raw.code ?? '',
  name: raw.name ?? '',
  category: raw.category ?? '',
  unit: raw.unit || 'pcs',
  price: amountOf(raw.price),
  costPrice: amountOf(raw.costPrice),
  stock: amountOf(raw.stock),
  minStock: amountOf(raw.minStock),
  useStock: raw.useStock ?? true,
  imageUrl: raw.imageUrl ?? '',
  weight: amountOf(raw.weight),
  discount: amountOf(raw.discount),
  productType: raw.productType || 'Default',
})

type RawSale = Raw<CoopSale> & { created_at?: string; total_amount?: number | string }

/**
 * The same value may come under either of two names; the first one present wins, even when it is
 * 0.
 */
export function cleanSale(raw: RawSale): CoopSale {
  // With no `cashAmount` and a `cashReceived` of 50000, the latter is read, and the result carries
  // it under both names.
  const cashAmount = amountOf(raw.cashAmount ?? raw.cashReceived)
  const changeAmount = amountOf(raw.changeAmount ?? raw.change)
  // A sale without a member keeps its null or undefined, which the `&&` below passes on.
  const { member } = raw
  return {
    id: raw.id,
    date: raw.date ?? raw.created_at ?? '',
    items: (raw.items ?? []).map((item) => ({ ...item, price: amountOf(item.price) })),
    discount: amountOf(raw.discount),
    voucherCode: raw.voucherCode,
    total: amountOf(raw.total ?? raw.total_amount),
    paymentMethod: raw.paymentMethod ?? 'CASH',
    cashAmount,
    changeAmount,
    cashReceived: cashAmount,
    change: changeAmount,
    cashierName: raw.cashierName ?? undefined,
    memberId: raw.memberId,
    member: member && {
      memberNo: member.memberNo,
      name: memberName(member, 'Anggota'),
      sukarelaBalance: amountOf(member.sukarelaBalance),
    },
  }
}

/**
 * `isExpired` compares `validUntil` as text with today's date, so it must be a plain day; an empty
 * one never expires.
 */
export const cleanVoucher = (raw: Raw<CoopVoucher>): CoopVoucher => ({
  id: raw.id,
  code: raw.code ?? '',
  discount: amountOf(raw.discount),
  description: raw.description ?? '',
  validUntil: dayOf(raw.validUntil),
  memberId: raw.memberId,
  usedCount: raw.usedCount ?? 0,
})

/** Prices and the discount are the server's to say. */
export type Checkout = {
  /**
   * Carries no prices, only what is bought and how many.
   */
  items: { productId: string; quantity: number }[]
  paymentMethod: PaymentMethod
  memberId?: string
  voucherCode?: string
  cashAmount?: number
  pin?: string
}

export const storeApi = {
  products: () => getList(STORE, { clean: cleanProduct }),
  categories: () =>
    getList(`${STORE}/categories`, {
      clean: (raw: Raw<CoopProductCategory>) => fill<CoopProductCategory>(raw, { name: '', code: '', description: '' }),
    }),
  ownSales: () => getList(`${STORE}/sales/me`, { clean: cleanSale }),
  // Unwraps the record, so callers get the bare number.
  pointsOf: async (memberId: string) => (await getRecord<{ balance: number }>(`${STORE}/points/${memberId}`)).balance,
  checkVoucher: async (params: { code: string; memberId?: string }) =>
    cleanVoucher(await getRecord<Raw<CoopVoucher>>(`${STORE}/vouchers/check`, { params })),
  checkout: async (data: Checkout) =>
    cleanSale((await apiRequest<RawSale>('post', `${STORE}/checkout`, { data })).data),
}
