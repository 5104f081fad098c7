/*
 * Answers the store's read-only reports and its list of sales. The sales figures all start from
 * salesFor, so the same period, payment method and search narrow the list, the summary, the top
 * products and the daily totals alike. The stock figures start from shelved and describe the
 * present, without regard to a period, and purchases are chosen by receiptsFor. Nothing here
 * writes records.
 */
import { needsRestocking } from '../../../src/cooperative/products/rules.ts'
import { itemName, type CoopSale } from '../../../src/cooperative/receipts/rules.ts'
import { sumBy } from '../../../src/cooperative/rules.ts'
import { groupsOf } from '../../../src/core/groups.ts'
import type { Who } from '../../engine/access.ts'
import { mentions, text, type Action, type Call, type Family } from '../../engine/action.ts'
import { paged } from '../../engine/resource.ts'
import { ACCOUNTS } from '../chart.ts'
import { dayAt } from '../members/access.ts'
import { newestFirst } from '../members/accounts.ts'
import { salesReaders, stockReaders } from './access.ts'
import { inPeriod } from './common.ts'
import { allProducts } from './products.ts'
import { goodsValue, receiptsFor } from './purchases.ts'
import { valueOf, type Product } from './stock.ts'

const totalOf = (sold: CoopSale[]) => sumBy(sold, ({ total }) => total)

/**
 * A search may give the short number as printed in sale memos, with or without its "#", the full
 * id, a voucher code, the buyer's name or number, or an item's name. The full id needs its own
 * comparison, because only its first eight characters are among the searched texts.
 */
function salesFor(call: Call) {
  const { paymentMethod, search } = call.query
  return call.records
    .find('cooperative/sales', paymentMethod ? { paymentMethod } : {})
    .filter(inPeriod(call))
    .filter(
      ({ id, voucherCode, member, items }) =>
        mentions(
          search?.replace('#', ''),
          id.slice(0, 8),
          voucherCode,
          member?.name,
          member?.memberNo,
          ...items.map(itemName),
        ) || id === search,
    )
}

/**
 * Profit is what buyers paid, after vouchers, less the cost of the goods.
 */
function summary(call: Call) {
  const sold = salesFor(call)
  // A sale does not carry its cost, so it is read from the journal entry that checkout posted,
  // found by the reference that saleEntry builds. Changing that reference there would silently
  // turn these costs into 0.
  const costOf = ({ id }: CoopSale) =>
    call.records
      .get('cooperative/journal', `POS-${id}`)
      ?.lines.find(({ accountCode }) => accountCode === ACCOUNTS.costOfSales)?.debit ?? 0
  const totalSales = totalOf(sold)
  const profit = totalSales - sumBy(sold, costOf)
  // With no sales, the && in the average and the margin yields 0 where a division would give NaN.
  // The margin is rounded to one decimal: a profit of 12000 on 45000 becomes 267 per mille and so
  // 26.7.
  return {
    totalSales,
    totalItemsSold: sumBy(
      sold.flatMap(({ items }) => items),
      ({ quantity }) => quantity,
    ),
    totalTransactions: sold.length,
    avgBasketSize: sold.length && totalSales / sold.length,
    totalEstimatedGrossProfit: profit,
    grossProfitMarginPct: totalSales && Math.round((profit / totalSales) * 1000) / 10,
    paymentBreakdown: Object.fromEntries(
      groupsOf(sold, ({ paymentMethod }) => paymentMethod).map(([method, own]) => [method, { total: totalOf(own) }]),
    ),
  }
}

/**
 * Ranks by units sold, not by money. The totals are price times quantity before any voucher, so
 * they can add up to more than the summary's sales. The name comes from the last line of each
 * group, which always exists because a group has at least one line.
 */
const topProducts = (call: Call) =>
  groupsOf(
    salesFor(call).flatMap(({ items }) => items),
    ({ productId }) => text(productId),
  )
    .map(([id, lines]) => ({
      id,
      name: itemName(lines.at(-1)!),
      quantity: sumBy(lines, ({ quantity }) => quantity),
      total: sumBy(lines, ({ quantity, price }) => quantity * price),
    }))
    .sort((a, b) => b.quantity - a.quantity)
    .slice(0, 10)

/**
 * Sales are sorted before they are grouped and the days are not sorted afterwards, so their order
 * rests on the order of the sales. dayAt settles to which day a sale belongs.
 */
const daily = (call: Call) =>
  groupsOf(newestFirst(salesFor(call)), ({ date }) => dayAt(call, date)).map(([date, own]) => ({
    date,
    transactions: own.length,
    total: totalOf(own),
  }))

/**
 * Products that don't track stock are left out, which keeps the stock list and the valuation over
 * the same set.
 */
const shelved = ({ records }: Call) => allProducts(records).filter(({ useStock }) => useStock)

const stock = (call: Call) =>
  shelved(call).map((product) => {
    const { id, code, name, category, costPrice, price } = product
    // Zero is tested first, so an empty shelf is reported as HABIS even when it would also count
    // as due for restocking.
    const status = product.stock <= 0 ? 'HABIS' : needsRestocking(product) ? 'RENDAH' : 'NORMAL'
    return {
      id,
      code,
      name,
      category,
      stock: product.stock,
      costPrice,
      price,
      nilaiPersediaan: valueOf(product),
      status,
    }
  })

function valuation(call: Call) {
  // The same sums serve each category and the whole, so the totals agree with the rows.
  const figures = (own: Product[]) => ({ totalStock: sumBy(own, (one) => one.stock), totalValue: sumBy(own, valueOf) })
  const all = shelved(call)
  const rows = groupsOf(all, ({ category }) => category).map(([category, own]) => ({
    category,
    sku: own.length,
    ...figures(own),
  }))
  return { rows: rows.sort((a, b) => b.totalValue - a.totalValue), totals: { totalSKU: all.length, ...figures(all) } }
}

const received = (call: Call) =>
  receiptsFor(call).map((receipt) => {
    const { id, date, supplier, paymentMethod, shippingFee, items } = receipt
    const nilaiBarang = goodsValue(receipt)
    // itemCount adds up units while skuCount counts lines: 10 of one product and 5 of another give
    // 15 and 2. The shipping fee is part of what was paid but not of the goods' value.
    const amounts = {
      itemCount: sumBy(items, ({ quantity }) => quantity),
      skuCount: items.length,
      nilaiBarang,
      shippingFee,
      totalBayar: nilaiBarang + shippingFee,
    }
    return { id, date, supplier, paymentMethod, ...amounts }
  })

/**
 * Wraps a reading function as a GET action, so each report below needs only its name, its readers
 * and the function.
 */
const report = (name: string, who: Who, read: (call: Call) => unknown): Action => ({
  method: 'get',
  path: `cooperative/toko/reports/${name}`,
  who,
  run: (call) => ({ data: read(call) }),
})

export const storeReports: Family = {
  actions: [
    {
      method: 'get',
      path: 'cooperative/toko/sales',
      who: salesReaders,
      run: (call) => paged(call.query, newestFirst(salesFor(call))),
    },
    report('summary', salesReaders, summary),
    report('top-products', salesReaders, topProducts),
    report('daily', salesReaders, daily),
    report('stock', stockReaders, stock),
    report('valuation', stockReaders, valuation),
    report('purchases', stockReaders, received),
  ],
}
