import type { CoopProduct } from '@/cooperative/products/rules'
import { sumBy } from '@/cooperative/rules'

export type PosCartItem = CoopProduct & { qty: number }

export const cartTotal = (cart: PosCartItem[]) => sumBy(cart, ({ qty, price }) => qty * price)

/** A product has one line at most, and none at a quantity of 0. */
export function withQuantity(cart: PosCartItem[], product: CoopProduct, qty: number) {
  if (qty <= 0) return cart.filter(({ id }) => id !== product.id)
  const line = { ...product, qty }
  return cart.some(({ id }) => id === product.id)
    ? cart.map((one) => (one.id === product.id ? line : one))
    : [...cart, line]
}
