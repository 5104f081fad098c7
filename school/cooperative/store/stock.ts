// The stock account always holds what lies on the shelves, each product at its last cost price.

import { sumBy } from '../../../src/cooperative/rules.ts'
import { Refusal, type Call } from '../../engine/action.ts'
import type { Row } from '../../engine/rows.ts'
import type { Records } from '../../engine/store.ts'
import { ACCOUNTS } from '../chart.ts'
import { balanceOf, booksOf, credit, debit, post, sumsOf } from '../ledger.ts'
import { dayAt } from '../members/access.ts'
import { now } from './common.ts'

export type Product = Row<'cooperative/products'>

export const valueOf = ({ stock, costPrice }: Product) => stock * costPrice

/** A debit, or for a negative amount a credit. */
export const signed = (code: string, amount: number) => (amount > 0 ? debit(code, amount) : credit(code, -amount))

/** Changes a stock and notes the movement. The caller's entry covers the value. */
export function moveStock(records: Records, product: Product, units: number, reason: string) {
  const stock = product.stock + units
  if (stock < 0)
    throw new Refusal(409, `Stok ${product.name} tidak mencukupi. Tersisa ${product.stock} ${product.unit}.`)
  records.put('cooperative/products', { ...product, stock })
  if (!units) return
  const movement = { masuk: Math.max(0, units), keluar: Math.max(0, -units), stok: stock }
  records.put('cooperative/stock-movements', {
    id: crypto.randomUUID(),
    productId: product.id,
    timestamp: now(),
    reason,
    ...movement,
  })
}

/** Books that the shelves have gained or lost value without a sale or a purchase. */
export function bookStockChange(call: Call, gain: number, against: string, reason: string) {
  const lines = [signed(ACCOUNTS.stock, gain), signed(against, -gain)]
  post(call, `AJP-STOK-${crypto.randomUUID()}`, dayAt(call), lines, `[AJP] ${reason}`)
}

/** What a count has found missing, or too much. */
export function correctStock(call: Call, product: Product, units: number, reason: string) {
  moveStock(call.records, product, units, reason)
  bookStockChange(call, units * product.costPrice, ACCOUNTS.otherExpense, `${product.name}: ${reason}`)
}

/**
 * Makes the stock account agree with the shelves, against the equity: once an opening balance is posted, or the set-up
 * declared whole. While no product is listed, the account holds what is still to be listed.
 */
export function coverStock(call: Call) {
  const products = call.records.find('cooperative/products')
  const booked = balanceOf({ type: 'ASSET' }, sumsOf(booksOf(call.records)).get(ACCOUNTS.stock))
  const gain = sumBy(products, valueOf) - booked
  if (products.length || gain > 0) bookStockChange(call, gain, ACCOUNTS.equity, 'Stok awal toko')
}

/** Goods that were there before the product was listed count as capital, unless the opening balance has them already. */
export function bookOpeningStock(call: Call, product: Product) {
  if (!valueOf(product)) return
  const lines = call.records
    .find('cooperative/journal')
    .flatMap((one) => one.lines.filter(({ accountCode }) => accountCode === ACCOUNTS.stock))
  const uncovered =
    sumBy(call.records.find('cooperative/products'), valueOf) - sumBy(lines, (line) => line.debit - line.credit)
  bookStockChange(
    call,
    Math.max(0, Math.min(uncovered, valueOf(product))),
    ACCOUNTS.equity,
    `Stok awal ${product.name}`,
  )
}

export function stockedProduct(records: Records, id: unknown) {
  const product = records.get('cooperative/products', id)
  if (!product) throw new Refusal(409, 'Ada barang yang sudah dihapus dari katalog.')
  if (!product.useStock) throw new Refusal(409, `${product.name} tidak memakai stok.`)
  return product
}
