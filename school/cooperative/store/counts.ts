/*
 * Runs stock counts and direct stock corrections. A count begins as an empty draft, gathers one
 * line per product with the stock on record at that moment, and changes no stock until it is
 * completed, when the differences go through correctStock. At most one draft runs at a time, and
 * openCount finds it for both the start of a new count and the direct correction, which must take
 * its product out of the draft. Completed counts can no longer be edited or removed.
 */
import type { CoopOpname } from '../../../src/cooperative/products/rules.ts'
import { action, found, Refusal, type Answer, type Call, type Family } from '../../engine/action.ts'
import { is, required } from '../../engine/body.ts'
import type { Records } from '../../engine/store.ts'
import { dayAt } from '../members/access.ts'
import { newestFirst } from '../members/accounts.ts'
import { productKeepers, stockKeepers, stockReaders } from './access.ts'
import { announcing, now, whole } from './common.ts'
import { correctStock, stockedProduct } from './stock.ts'

const kind = 'cooperative/opname'
const path = 'cooperative/toko/opname'
const who = stockKeepers

const openCount = (records: Records) => records.find(kind, { status: 'DRAFT' })[0]

/**
 * Guards every change to an existing count, so that a finished one, whose differences are already
 * in the stock, can't be altered or applied a second time.
 */
function draftOf({ records, id }: Call) {
  const count = found(records.get(kind, id))
  if (count.status !== 'DRAFT') throw new Refusal(409, 'Stock opname ini sudah selesai.')
  return count
}

const without = ({ items }: CoopOpname, id: string) => items.filter(({ productId }) => productId !== id)

/** One at a time: two counts would correct the same loss twice. */
function start(call: Call): Answer {
  const running = openCount(call.records)
  if (running) throw new Refusal(409, `Selesaikan atau batalkan ${running.opnameNumber} terlebih dahulu.`)
  // The sequence runs over all stored counts and does not restart each day: with two on record the
  // next ends in -003. Only the running draft can be removed, and no other count starts beside it,
  // so the number it frees is not held by a later one.
  const opnameNumber = `OPN-${dayAt(call).replaceAll('-', '')}-${String(call.records.find(kind).length + 1).padStart(3, '0')}`
  const count = { id: crypto.randomUUID(), opnameNumber, status: 'DRAFT', date: now(), items: [] }
  call.records.put(kind, count)
  return { data: count }
}

/** Applies differences, not the counted figures: the store has gone on selling. */
function complete(call: Call): Answer {
  const count = draftOf(call)
  if (!count.items.length) throw new Refusal(422, 'Belum ada barang yang dihitung.')
  // A product deleted since it was counted, or one that no longer tracks stock, is passed over.
  // The difference is capped so that stock stops at zero: counted 5 short with only 3 left by now,
  // the change is -3.
  for (const { productId, difference = 0 } of count.items) {
    const product = call.records.get('cooperative/products', productId)
    if (product?.useStock)
      correctStock(call, product, Math.max(difference, -product.stock), `Stock opname ${count.opnameNumber}`)
  }
  call.records.put(kind, { ...count, status: 'COMPLETED' })
  return { data: null }
}

export const counts: Family = {
  actions: announcing([
    { method: 'get', path, who: stockReaders, run: ({ records }) => ({ data: newestFirst(records.find(kind)) }) },
    { method: 'post', path, who, run: start },
    action({
      method: 'put',
      path: `${path}/:id/items`,
      who,
      body: { productId: required(is.id), physicalStock: required(whole('Stok fisik')) },
      run: (call) => {
        const count = draftOf(call)
        const { productId, physicalStock } = call.body
        const { name, code, stock } = stockedProduct(call.records, productId)
        const item = { productId, name, code, systemStock: stock, physicalStock, difference: physicalStock - stock }
        // Counting a product again replaces its earlier line, measured afresh against the present
        // stock, and puts it at the top.
        call.records.put(kind, { ...count, items: [item, ...without(count, productId)] })
        return { data: item }
      },
    }),
    { method: 'post', path: `${path}/:id/complete`, who, run: complete },
    {
      method: 'delete',
      path: `${path}/:id`,
      who,
      run: (call) => {
        // Nothing has to be undone in the stock, because a draft has only noted its differences.
        call.records.remove(kind, draftOf(call).id)
        return { data: null }
      },
    },
    action({
      method: 'put',
      path: 'cooperative/toko/:id/stock',
      who: [stockKeepers, productKeepers],
      body: { newStock: required(whole('Stok')), reason: is.text },
      run: (call) => {
        const { records, id, body } = call
        const product = stockedProduct(records, id)
        // correctStock takes a change and not a level: setting 12 where 15 are on record passes
        // -3.
        correctStock(call, product, body.newStock - product.stock, body.reason?.trim() || 'Penyesuaian stok')
        // What a running count had found for it is settled with this.
        const running = openCount(records)
        // Left in the draft, the old difference would be applied on top of this correction. Found
        // 8 of 10 and then set to 8 here, the product would drop to 6 on completion.
        if (running) records.put(kind, { ...running, items: without(running, id) })
        return { data: null }
      },
    }),
  ]),
}
