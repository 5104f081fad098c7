type Amount = number | string | null | undefined

export type PaymentMethod = 'CASH' | 'SAVING'

export type CoopSaleItem = {
  productId?: string
  product?: { name?: string | null } | null
  quantity: number
  price: number
}

export type CoopSale = {
  id: string
  date: string
  items: CoopSaleItem[]
  discount: number
  voucherCode?: string | null
  /** After the discount. */
  total: number
  paymentMethod: string
  cashAmount: number
  changeAmount: number
  /** The same two under the till's names. */
  cashReceived?: number
  change?: number
  cashierName?: string
  memberId?: string | null
  /** With the voluntary balance before this sale. */
  member?: { memberNo: string; name: string; sukarelaBalance: number } | null
}

export const pointsFor = (total: number) => Math.floor(total / 10_000)

export const methodLabel = (method: string) => (method === 'SAVING' ? 'Tabungan' : 'Tunai')

export const itemName = ({ product }: CoopSaleItem) => product?.name || 'Produk'

/** A sale, as its receipt prints it. The member's balance is the one before the sale. */
export type CoopReceiptSale = {
  id: string
  date: string
  items: { product?: { name?: string | null } | null; quantity: number; price: number | string }[]
  discount?: Amount
  voucherCode?: string | null
  total: number | string
  paymentMethod: string
  cashAmount?: Amount
  changeAmount?: Amount
  memberId?: string | null
  member?: { sukarelaBalance?: Amount } | null
}
