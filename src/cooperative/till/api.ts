import { postMoney, STORE } from '@/cooperative/api'
import { cleanSale, type RawSale } from '@/cooperative/receipts/api'
import type { PaymentMethod } from '@/cooperative/receipts/rules'
import { present } from '@/core/records'

/** Prices and the discount are the server's to say. */
export type Checkout = {
  items: { productId: string; quantity: number }[]
  paymentMethod: PaymentMethod
  memberId?: string
  voucherCode?: string
  cashAmount?: number
  pin?: string
}

/** What the server does not repeat of the sale is as the till knows it: money has changed hands, and a receipt is due. */
export const checkout = async ({ known, ...data }: Checkout & { known?: Omit<RawSale, 'id'> }) => {
  const { data: sale } = await postMoney<Partial<RawSale> | null>(`${STORE}/checkout`, data)
  return cleanSale({ id: '', date: new Date().toISOString(), ...known, ...present(sale) })
}
