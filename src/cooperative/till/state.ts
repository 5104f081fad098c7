import { create } from 'zustand'

import { STORE } from '@/cooperative/api'
import type { CoopMember } from '@/cooperative/members/rules'
import type { CoopVoucher } from '@/cooperative/vouchers/rules'
import { endAttemptsAbove, leaveAttempts } from '@/core/attempts'
import { useAuthStore } from '@/core/session'
import { recall, remember } from '@/core/storage'

import type { PosCartItem } from './rules'

/** What lies on the counter for one customer. */
export type Basket = {
  cart: PosCartItem[]
  selectedMember: CoopMember | null
  appliedVoucher: CoopVoucher | null
  voucherCode: string
}

export type HeldCart = Basket & { id: number; holdTime: string }

export const emptyBasket: Basket = { cart: [], selectedMember: null, appliedVoucher: null, voucherCode: '' }

/** Held carts stay on the device until they are paid or dropped, each cashier's apart. */
const heldKey = () => `kelvora_held_carts_${useAuthStore.getState().user?.id}`

function storedCarts(): HeldCart[] {
  const stored = recall(heldKey())
  return Array.isArray(stored) ? stored.filter((held: Partial<HeldCart>) => Array.isArray(held?.cart)) : []
}

/** Each gets another number, also once the one before it has been paid. */
const heldNow = (heldSoFar = 0) => {
  const heldCarts = storedCarts()
  return { heldCarts, heldSoFar: Math.max(heldSoFar, ...heldCarts.map(({ id }) => id)) }
}

const begin = () => ({ basket: emptyBasket, ...heldNow() })

/** The basket outlives a look at another page, but not the cashier's session. */
export const useTill = create(begin)

useAuthStore.subscribe((now, before) => {
  if (now.user?.id !== before.user?.id) useTill.setState(begin())
})
useTill.subscribe(({ heldCarts }, before) => {
  if (heldCarts === before.heldCarts || !useAuthStore.getState().user) return
  remember(heldKey(), heldCarts)
})
// What another tab holds stays held, and what was paid there does not come back.
addEventListener('storage', ({ key }) => {
  if (key === heldKey()) useTill.setState(({ heldSoFar }) => heldNow(heldSoFar))
})

// Loading the page anew would empty the counter: the browser asks first.
addEventListener('beforeunload', (event) => {
  if (useTill.getState().basket.cart.length) event.preventDefault()
})

// After a lost answer the same basket is the same sale, until it has been emptied: then it is the next customer's. While
// one is held, nobody knows: whoever pays the same then is asked.
useTill.subscribe(({ basket, heldCarts }, before) => {
  if (!before.basket.cart.length || basket.cart.length) return
  if (heldCarts.length) leaveAttempts()
  else endAttemptsAbove(`${STORE}/checkout/`)
})

export const changeBasket = (change: Partial<Basket>) =>
  useTill.setState(({ basket }) => ({ basket: { ...basket, ...change } }))

export const holdBasket = () =>
  useTill.setState(({ basket, heldCarts, heldSoFar }) => ({
    basket: emptyBasket,
    heldCarts: [...heldCarts, { ...basket, id: heldSoFar + 1, holdTime: new Date().toISOString() }],
    heldSoFar: heldSoFar + 1,
  }))

export const dropHeldCart = (id: number) =>
  useTill.setState(({ heldCarts }) => ({ heldCarts: heldCarts.filter((held) => held.id !== id) }))

/** Whatever lay on the counter is dropped. */
export function resumeHeldCart({ id, holdTime: _time, ...basket }: HeldCart) {
  changeBasket(basket)
  dropHeldCart(id)
}
