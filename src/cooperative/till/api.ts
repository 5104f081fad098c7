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

/** What the answer leaves out is as the till knows it: money has changed hands, and a receipt is due. */
export const checkout = async ({ known, ...data }: Checkout & { known?: Omit<RawSale, 'id'> }) => {
  const { data: answer } = await postMoney<Partial<RawSale> | null>(`${STORE}/checkout`, data)
  const sale = { id: '', date: new Date().toISOString(), ...known, ...present(answer) }
  const productOf = (id?: string) => known?.items?.find(({ productId }) => productId === id)?.product
  const items = sale.items?.map((item) => ({ ...item, product: item.product ?? productOf(item.productId) }))
  return cleanSale({ ...sale, items })
}
