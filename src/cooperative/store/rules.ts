import { mentions } from '@/core/search'

export const UNITS = ['pcs', 'box', 'pack', 'lusin', 'kg', 'gram', 'liter', 'botol', 'lembar']

export type CoopProduct = {
  id: string
  code: string
  name: string
  /** A category's name, not its id. */
  category: string
  unit: string
  price: number
  /** Shoppers are not told it. */
  costPrice: number
  stock: number
  minStock: number
  /** Off for services, which never run out. */
  useStock: boolean
  imageUrl: string
  weight: number
  discount: number
  productType: string
}

export type CoopProductCategory = Record<'id' | 'name' | 'code' | 'description', string>

export const categoryKey = (name: string) => name.trim().toLowerCase()

/** No category, or `ALL`, stands for every one. */
export function productMatcher(search: string, category?: string | null) {
  const only = category && category !== 'ALL' ? categoryKey(category) : undefined
  return (product: Pick<CoopProduct, 'name' | 'code' | 'category'>) =>
    (!only || categoryKey(product.category) === only) && mentions(search, product.name, product.code)
}

type Stocked = Pick<CoopProduct, 'stock' | 'useStock'>

export const unitsForSale = ({ stock, useStock }: Stocked) => (useStock ? stock : Infinity)

/** As the catalogue marks it, whatever the product's own minimum. */
export function stockState(product: Stocked) {
  const units = unitsForSale(product)
  return units <= 0 ? 'out' : units <= 5 ? 'low' : 'enough'
}

export const needsRestocking = (product: Stocked & Pick<CoopProduct, 'minStock'>) =>
  unitsForSale(product) <= product.minStock

export const markupOf = ({ price, costPrice }: Pick<CoopProduct, 'price' | 'costPrice'>) =>
  costPrice > 0 ? ((price - costPrice) / costPrice) * 100 : 0

export const markupText = (markup: number) => `${markup > 0 ? '+' : ''}${Math.round(markup)}%`

/** Two letters of a single word, else the first letters of two. */
export function initialsOf(name: string, fallback = 'PR') {
  const [first, second] = name.split(/\s+/).filter(Boolean)
  if (!first) return fallback
  return second ? `${first[0]}${second[0]}`.toUpperCase() : first.slice(0, 2)
}

export const sumBy = <Row>(rows: readonly Row[], amount: (row: Row) => number) =>
  rows.reduce((sum, row) => sum + amount(row), 0)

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

export type CoopVoucher = {
  id: string
  code: string
  discount: number
  description: string
  /** Its last day. Empty for one that never ends. */
  validUntil: string
  /** Whose points were exchanged for it. It then works once, and for them alone. */
  memberId?: string | null
  usedCount?: number
}

export const isExpired = ({ validUntil }: Pick<CoopVoucher, 'validUntil'>, today: string) =>
  !!validUntil && validUntil < today

export type PosCartItem = CoopProduct & { qty: number }

export const cartTotal = (cart: PosCartItem[]) => sumBy(cart, ({ qty, price }) => qty * price)

export const afterVoucher = (total: number, voucher?: Pick<CoopVoucher, 'discount'> | null) =>
  Math.max(0, total - (voucher?.discount ?? 0))

/** A product has one line at most, and none at a quantity of 0. */
export function withQuantity(cart: PosCartItem[], product: CoopProduct, qty: number) {
  if (qty <= 0) return cart.filter(({ id }) => id !== product.id)
  const line = { ...product, qty }
  return cart.some(({ id }) => id === product.id)
    ? cart.map((one) => (one.id === product.id ? line : one))
    : [...cart, line]
}
