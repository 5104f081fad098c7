/*
 * Records goods bought for the store. receive takes the sent items, raises the stock of each
 * product and moves it to the new cost price, then posts one journal entry for the whole receipt
 * and stores it. The gain or loss that the new price gives to the older stock is gathered along
 * the way and goes into that entry, so the stock account follows the shelves. The receipt list and
 * the purchase report both choose their receipts through receiptsFor.
 */
import { sumBy } from '../../../src/cooperative/rules.ts'
import {
  action,
  mentions,
  Refusal,
  text,
  type Answer,
  type Call,
  type CallWith,
  type Family,
} from '../../engine/action.ts'
import { is, required, texts } from '../../engine/body.ts'
import type { Row } from '../../engine/rows.ts'
import type { Records } from '../../engine/store.ts'
import { accountAt } from '../books/common.ts'
import { ACCOUNTS, systemAccount } from '../chart.ts'
import { credit, entry, post } from '../ledger.ts'
import { dayAt } from '../members/access.ts'
import { newestFirst } from '../members/accounts.ts'
import { productKeepers, stockReaders } from './access.ts'
import { announcing, inPeriod, now, whole } from './common.ts'
import { moveStock, signed, stockedProduct } from './stock.ts'

type StockIn = Row<'cooperative/stock-in'>

/** Joins the chart with the first purchase on credit. */
export const payables = systemAccount('2090', 'Utang Usaha (Supplier)')

export const goodsValue = ({ items }: StockIn) => sumBy(items, ({ quantity, costPrice }) => quantity * costPrice)

/** `revalued` is what the older stock gains by the new cost prices. It and the shipping go to the cost of sales. */
export function purchaseEntry(receipt: StockIn, day: string, revalued = 0) {
  // The lines balance whatever revalued is, since it is added to stock and taken from the cost of
  // sales. With 10 on the shelf at 5000, buying 5 at 6000 with shipping of 15000 gives goods of
  // 30000 and a revaluation of 10000: stock takes 40000, cost of sales 5000, and 45000 is
  // credited.
  const goods = goodsValue(receipt)
  // Decides both the credited account, cash or supplier debt, and the prefix of the reference.
  const isCash = receipt.paymentMethod === 'CASH'
  const lines = [
    signed(ACCOUNTS.stock, goods + revalued),
    signed(ACCOUNTS.costOfSales, receipt.shippingFee - revalued),
    credit(isCash ? ACCOUNTS.cash : payables.code, goods + receipt.shippingFee),
  ]
  return entry(
    `${isCash ? 'BKK' : 'AJP'}-BELI-${receipt.id}`,
    day,
    lines,
    `Pembelian barang toko dari ${receipt.supplier}`,
  )
}

const receiptFields = {
  ...texts('supplier', 'invoiceNumber', 'notes'),
  supplierId: is.id,
  paymentMethod: required(is.oneOf('CASH', 'CREDIT')),
  shippingFee: whole('Ongkos kirim'),
  items: is.list(
    is.object({
      productId: required(is.id),
      quantity: required(whole('Jumlah', 1)),
      costPrice: required(whole('Harga beli')),
    }),
  ),
}

function receive(call: CallWith<typeof receiptFields>): Answer {
  const { records, body } = call
  // Checked by hand because the list in receiptFields is not marked as required and may also be
  // empty.
  if (!body.items?.length) throw new Refusal(422, 'Pilih minimal satu barang untuk dibeli')
  const receipt: StockIn = {
    id: crypto.randomUUID(),
    date: now(),
    supplier: body.supplier?.trim() || 'Supplier Umum',
    supplierId: body.supplierId ?? null,
    invoiceNumber: text(body.invoiceNumber),
    notes: text(body.notes),
    paymentMethod: body.paymentMethod,
    shippingFee: body.shippingFee ?? 0,
    items: body.items,
  }
  let revalued = 0
  for (const { productId, quantity, costPrice } of receipt.items) {
    // Read anew for each line, so a product listed twice is seen the second time with the quantity
    // and cost that the first line gave it.
    const product = stockedProduct(records, productId)
    // Uses the stock and cost from before this line's goods arrive. A lower price gives a negative
    // figure. The new price then holds for all units; it is not averaged with the old one.
    revalued += product.stock * (costPrice - product.costPrice)
    moveStock(records, { ...product, costPrice }, quantity, `Barang masuk dari ${receipt.supplier}`)
  }
  // The account has to be in the chart before the entry that credits it is posted. Later credit
  // purchases find it there already.
  if (receipt.paymentMethod === 'CREDIT' && !accountAt(records, payables.code))
    records.put('cooperative/account', payables)
  const { reference, date, lines, description } = purchaseEntry(receipt, dayAt(call), revalued)
  post(call, reference, date, lines, description)
  records.put('cooperative/stock-in', receipt)
  return { data: { id: receipt.id } }
}

/** Those that the query asks for, the latest first. */
export const receiptsFor = (call: Call) =>
  newestFirst(call.records.find('cooperative/stock-in').filter(inPeriod(call))).filter(({ supplier }) =>
    mentions(call.query.supplier, supplier),
  )

/**
 * A receipt keeps only product ids, so name and code are today's, and a product deleted since
 * shows as null. Items have no id of their own; their place in the receipt supplies one.
 */
const showReceipt = (records: Records, receipt: StockIn) => ({
  ...receipt,
  items: receipt.items.map((item, place) => {
    const product = records.get('cooperative/products', item.productId)
    return {
      ...item,
      id: `${receipt.id}-${place}`,
      Product: product ? { name: product.name, code: product.code } : null,
    }
  }),
})

export const purchases: Family = {
  actions: announcing([
    {
      method: 'get',
      path: 'cooperative/toko/stock-in',
      who: stockReaders,
      run: (call) => ({ bare: receiptsFor(call).map((one) => showReceipt(call.records, one)) }),
    },
    action({
      method: 'post',
      path: 'cooperative/toko/stock-in',
      who: productKeepers,
      body: receiptFields,
      run: receive,
    }),
  ]),
}
