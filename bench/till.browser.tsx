/*
 * Compares adding a product to the cart in a catalogue of 2,000 with one of 20, and fails when a
 * request is sent or another product's price is read meanwhile. The set-up replaces `fetch`, signs
 * in a user and fills the cache before the page is drawn, so that the page finds its products and
 * categories there.
 */
import { MemoryRouter } from 'react-router'

import { cleanProduct } from '@/cooperative/products/api'
import { coopQueryKeys } from '@/cooperative/rules'
import POS from '@/cooperative/till/POS'
import { changeBasket, emptyBasket } from '@/cooperative/till/state'
import { cache } from '@/core/cache'
import { useAuthStore } from '@/core/session'

import { painted, show } from './harness/browser.ts'
import type { Benchmark } from './harness/measure.ts'

const adding = (length: number) => async () => {
  let [asked, redrawn] = [0, 0]
  // A card that is drawn reads its product's price. Only the first product goes into the cart.
  const products = Array.from({ length }, (_, n) => ({
    ...cleanProduct({ id: `p${n}`, code: `B-${n}`, name: `Barang ${n}`, stock: 99 }),
    // It has to stay a getter, since each read is what gets counted. Product 0 adds nothing,
    // because its own card may change.
    get price() {
      redrawn += Number(n > 0)
      return 2500
    },
  }))
  window.fetch = async () => {
    asked += 1
    return Response.json([])
  }
  useAuthStore.setState({ isAuthenticated: true, user: { id: 'admin', role: { name: 'ADMIN' } } as never })
  await show(null)
  cache.clear()
  cache.setQueryData(coopQueryKeys.productsCatalog, products)
  cache.setQueryData(coopQueryKeys.categories, [])
  const stage = await show(
    <MemoryRouter>
      <POS hideLayout />
    </MemoryRouter>,
  )
  // The list draws its second screenful a moment later.
  await new Promise((resolve) => setTimeout(resolve, 800))
  return async () => {
    changeBasket(emptyBasket)
    // Drawing the page has read prices too, so both counters start again before the clicks.
    asked = redrawn = 0
    for (let n = 0; n < 10; n++) {
      stage.querySelector<HTMLElement>('[title="Barang 0"]')!.click()
      await painted()
    }
    // Ten clicks at 2,500 each make Rp 25.000, so a lost click fails here as well.
    if (!stage.textContent.includes('Rp 25.000')) throw new Error('The product has not reached the cart.')
    if (asked || redrawn) throw new Error(`Adding took ${asked} requests and redrew ${redrawn} other cards.`)
  }
}

export default {
  title: 'Adding one of 2,000 products to the cart, without a request or another card redrawn',
  goal: 2,
  against: 'one of 20',
  runs: 5,
  ours: adding(2000),
  reference: adding(20),
} satisfies Benchmark
