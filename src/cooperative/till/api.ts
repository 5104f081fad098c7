/*
 * Sends a basket to be paid and returns the cleaned sale, to which it adds the cash handed over
 * and the change.
 */
import { postMoney, STORE } from '@/cooperative/api'
import { cleanSale, type RawSale } from '@/cooperative/receipts/api'
import type { PaymentMethod } from '@/cooperative/receipts/rules'

/** Prices and the discount are the server's to say. */
export type Checkout = {
  items: { productId: string; quantity: number }[]
  paymentMethod: PaymentMethod
  memberId?: string
  voucherCode?: string
  cashAmount?: number
  pin?: string
}

export async function checkout(data: Checkout) {
  const { data: sale } = await postMoney<RawSale>(`${STORE}/checkout`, data)
  const { cashAmount } = data
  // 50,000 for a total of 37,500 gives 12,500 in change; without cashAmount the change stays
  // undefined.
  return cleanSale({ ...sale, cashAmount, changeAmount: cashAmount && cashAmount - Number(sale.total) })
}
