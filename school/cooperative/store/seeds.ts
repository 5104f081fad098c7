// Three months of trade. Each month's receipts bring what that month sells, so the shelves end as they began.

import type { CoopSale } from '../../../src/cooperative/receipts/rules.ts'
import { sumBy } from '../../../src/cooperative/rules.ts'
import type { Family } from '../../engine/action.ts'
import { addDays, clockIn, momentOf, today, weekdayOf } from '../../engine/clock.ts'
import type { Seed } from '../../engine/store.ts'
import { pick, scatter } from '../../seed/names.ts'
import { ACCOUNTS } from '../chart.ts'
import { entry } from '../ledger.ts'
import { isMoneyIn, movementsOf } from '../members/accounts.ts'
import { saleMemo } from './common.ts'
import { payables, purchaseEntry } from './purchases.ts'
import { saleEntry } from './sales.ts'
import { seededCategories, seededProducts, seededSuppliers, supplierOf } from './shelves.ts'
import { signed, type Product } from './stock.ts'

type School = Parameters<Seed>[0]

/**
 * Sales begin this many days back, on the day of the first receipt; the opening stock and the
 * finished count are dated before that.
 */
const DAYS = 90
const at = (daysAgo: number, time: string) => new Date(momentOf(addDays(today(), -daysAgo), time)).toISOString()
/**
 * Gives the day in Jakarta. Cutting the date straight from the ISO text would give the UTC day,
 * and a receipt at 06:30 in Jakarta falls at 23:30 UTC on the day before.
 */
const dayOf = (moment: string) => clockIn('Asia/Jakarta', moment).slice(0, 10)
/**
 * The same n always gives the same id. The multiplier is odd, so different n give different first
 * eight digits, which matters because saleMemo shows only those. Receipts count from 5000 upwards,
 * far above the few hundred sales.
 */
const idOf = (n: number) => `${(Math.imul(n + 90_001, 2654435761) >>> 0).toString(16).padStart(8, '0')}-${n}`

/** Without the buyers' balances, which in turn follow from these sales. */
function planSales(school: School) {
  // This plan is drawn up once for the sales and again for the savings withdrawals, and both must
  // match. So every choice follows from the day, the sale's number and the school's data, never
  // from chance.
  const products = seededProducts()
  const members = school.find('cooperative/members', { status: 'ACTIVE' })
  const regulars = members.filter(({ id }) => ['anggota-guru', 'anggota-siswa', 'anggota-anggota'].includes(id))
  const savers = members.filter(({ type }) => type === 'TEACHER').slice(30)
  const made: CoopSale[] = []
  for (let daysAgo = DAYS; daysAgo > 0; daysAgo--) {
    // The store is closed on Sundays.
    if (weekdayOf(addDays(today(), -daysAgo)) === 'MINGGU') continue
    // Drops up to two of the early hours to vary the day: a remainder of 2 leaves 10, 12 and 14.
    for (const hour of ['07', '09', '10', '12', '14'].slice(scatter(daysAgo) % 3)) {
      const n = made.length
      const items = Array.from({ length: 1 + (n % 3) }, (_, line) => {
        const { id, name, price } = pick(products, scatter(n) + line * 11)
        // Goods above 20000 are bought singly, cheaper ones one to four at a time.
        return { productId: id, product: { name }, price, quantity: price > 20_000 ? 1 : 1 + (scatter(n + line) % 4) }
      })
      const total = sumBy(items, ({ quantity, price }) => quantity * price)
      // The list of buyers and the payment below must keep in step: every fifth sale, remainder 3,
      // is paid from savings, and the saver stands at place 3. A savings sale without a member
      // would leave a withdrawal that belongs to no account.
      const buyer = pick([undefined, pick(regulars, n >> 2), undefined, pick(savers, n), pick(members, scatter(n))], n)
      const isCash = n % 5 !== 3
      // Cash is rounded up to the next 10000: a total of 23500 is paid with 30000 and gets 6500
      // back.
      const cashAmount = isCash ? Math.ceil(total / 10_000) * 10_000 : 0
      // Minutes run from 10 to 59, so they need no padding. The balance of 0 is a placeholder that
      // sold replaces.
      made.push({
        id: idOf(n),
        date: at(daysAgo, `${hour}:${10 + (n % 50)}`),
        items,
        discount: 0,
        total,
        paymentMethod: isCash ? 'CASH' : 'SAVING',
        cashAmount,
        changeAmount: isCash ? cashAmount - total : 0,
        cashierName: 'Yanti Rosmiati',
        memberId: buyer?.id ?? null,
        member: buyer ? { memberNo: buyer.memberNo, name: buyer.name, sukarelaBalance: 0 } : null,
      })
    }
  }
  return made
}

/**
 * Works from the plan and not from the finished sales, because those need the savings movements
 * for their balances and the two would wait for each other.
 */
const paidFromSavings: Seed<'cooperative/saving-transactions'> = (school) =>
  planSales(school)
    .filter(({ paymentMethod }) => paymentMethod === 'SAVING')
    .map(({ id, date, total, memberId }) => ({
      id: `belanja-${id}`,
      savingId: `${memberId}-sukarela`,
      type: 'WITHDRAWAL',
      amount: total,
      date,
      description: saleMemo(id),
      isCash: false,
    }))

const sold: Seed<'cooperative/sales'> = (school) =>
  planSales(school).map((sale) => {
    if (!sale.member) return sale
    // Strictly earlier, which leaves out the withdrawal for this very sale, as it bears the same
    // date. The receipt thus shows the balance before payment, just as checkout does.
    const earlier = movementsOf(school, `${sale.memberId}-sukarela`).filter(({ date }) => date < sale.date)
    return {
      ...sale,
      member: { ...sale.member, sukarelaBalance: sumBy(earlier, (one) => (isMoneyIn(one) ? one.amount : -one.amount)) },
    }
  })

/** Bought once, and written off with its product. */
const discontinued = { productId: 'kalender-lama', quantity: 10, costPrice: 8000 }
/** Found missing by the finished count. */
const lost = { productId: 'atk-003', units: 2, date: () => at(DAYS + 1, '15:00') }

const receipts: Seed<'cooperative/stock-in'> = (school) =>
  [90, 60, 30].flatMap((daysAgo) => {
    // Each delivery covers the sales up to the next one, 30 days later. It arrives at 06:30,
    // before the first sale at 07, so no product is sold before it came in. The last window ends
    // this morning and takes in yesterday's sales.
    const [date, until] = [at(daysAgo, '06:30'), at(daysAgo - 30, '06:30')]
    const lines = school
      .find('cooperative/sales')
      .flatMap((sale) => (date < sale.date && sale.date < until ? sale.items : []))
    // Buys exactly what the window sold of a product, which is what keeps the stock level over the
    // whole period.
    const unitsOf = (id: string) => sumBy(lines, ({ productId, quantity }) => (productId === id ? quantity : 0))
    return seededSuppliers()
      .filter(({ isActive }) => isActive)
      .map(({ id: supplierId, name }, n) => {
        // A supplier delivers only its own products, and those without a sale in the window are
        // left out.
        const items = seededProducts()
          .filter((product) => supplierOf(product) === supplierId)
          .map(({ id, costPrice }) => ({ productId: id, quantity: unitsOf(id), costPrice }))
          .filter(({ quantity }) => quantity)
        // The calendars come with the first supplier's delivery 60 days ago and are written off 20
        // days ago, so their value enters and leaves the journal.
        const hasCalendars = daysAgo === 60 && n === 0
        return {
          id: idOf(5000 + daysAgo + n),
          date,
          supplier: name,
          supplierId,
          invoiceNumber: `INV-${daysAgo}${n}`,
          notes: hasCalendars ? 'Termasuk kalender dinding' : '',
          paymentMethod: daysAgo === 30 && n === 2 ? 'CREDIT' : 'CASH',
          shippingFee: n === 1 ? 15_000 : 0,
          items: hasCalendars ? [...items, discontinued] : items,
        }
      })
  })

/**
 * Deliveries equal sales, so the opening stock is today's, except for the lost product, which
 * began with the two units that the count then took away.
 */
const openingOf = ({ id, stock }: Product) => stock + (id === lost.productId ? lost.units : 0)

const stockMovements: Seed<'cooperative/stock-movements'> = (school) => {
  const shelved = seededProducts().filter(({ useStock }) => useStock)
  // Gathers the opening stock, the count's loss, the deliveries and the sales as signed units; the
  // order does not matter yet.
  const changes = [
    ...shelved.map((one) => ({
      productId: one.id,
      timestamp: at(DAYS + 2, '08:00'),
      units: openingOf(one),
      reason: 'Stok awal',
    })),
    { productId: lost.productId, timestamp: lost.date(), units: -lost.units, reason: 'Stock opname' },
    ...school.find('cooperative/stock-in').flatMap(({ date, supplier, items }) =>
      items.map(({ productId, quantity }) => ({
        productId,
        timestamp: date,
        units: quantity,
        reason: `Barang masuk dari ${supplier}`,
      })),
    ),
    ...school.find('cooperative/sales').flatMap(({ id, date, items }) =>
      items.map(({ productId = '', quantity }) => ({
        productId,
        timestamp: date,
        units: -quantity,
        reason: saleMemo(id),
      })),
    ),
  ]
  // Starts every tracked product at 0, so the opening movement, the oldest of all, brings it to
  // its first level. The map also serves as a filter: the discontinued calendars are not in it,
  // and their delivery is left out.
  const stocks = new Map(shelved.map(({ id }) => [id, 0]))
  // Sorting has to come before the running stock is worked out, since each movement records the
  // level it leaves behind.
  return changes
    .filter(({ productId, units }) => stocks.has(productId) && units)
    .sort((a, b) => Date.parse(a.timestamp) - Date.parse(b.timestamp))
    .map(({ units, ...change }, n) => {
      // From a level of 10, a sale of 3 gives masuk 0, keluar 3 and stok 7.
      const stok = stocks.get(change.productId)! + units
      stocks.set(change.productId, stok)
      return { ...change, id: `mutasi-${n}`, masuk: Math.max(0, units), keluar: Math.max(0, -units), stok }
    })
}

const stockCounts: Seed<'cooperative/opname'> = () => {
  const goods = seededProducts()
  const counted = ({ id, name, code }: Product, systemStock: number, physicalStock: number) => ({
    productId: id,
    name,
    code,
    systemStock,
    physicalStock,
    difference: physicalStock - systemStock,
  })
  const count = (n: number, date: string, status: string) => ({
    id: `opname-${n}`,
    opnameNumber: `OPN-${dayOf(date).replaceAll('-', '')}-00${n}`,
    date,
    status,
  })
  // The finished count compares opening stock with today's, so only the lost product can show a
  // difference. The draft has its first item one short, and neither movements nor journal know of
  // that, because a draft has not been applied.
  return [
    {
      ...count(1, lost.date(), 'COMPLETED'),
      items: goods.slice(0, 10).map((one) => counted(one, openingOf(one), one.stock)),
    },
    {
      ...count(2, at(1, '15:30'), 'DRAFT'),
      items: goods.slice(10, 13).map((one, n) => counted(one, one.stock, one.stock - Number(n === 0))),
    },
  ]
}

const entries: Seed<'cooperative/journal'> = (school) => {
  const goods = seededProducts()
  // The cost prices of today's products serve for the whole period, in the deliveries as in the
  // sales, so no delivery revalues older stock and purchaseEntry can do without its third
  // argument.
  const costs = new Map<unknown, number>(goods.map(({ id, costPrice }) => [id, costPrice]))
  // Books a change in stock value against one other account. A gain raises stock, a negative one
  // lowers it, and the other line takes the opposite sign, so the entry balances.
  const change = (name: string, date: string, gain: number, against: string, reason: string) =>
    entry(`AJP-STOK-${name}`, dayOf(date), [signed(ACCOUNTS.stock, gain), signed(against, -gain)], `[AJP] ${reason}`)
  // The calendars leave at -10 × 8000, so 80000 moves from stock to other expenses, the same sum
  // their delivery brought in. Sales paid from savings use saleEntry's default savings account.
  return [
    change(
      'AWAL',
      at(DAYS + 2, '08:00'),
      sumBy(goods, (one) => openingOf(one) * one.costPrice),
      ACCOUNTS.equity,
      'Stok awal toko',
    ),
    change(
      'OPNAME',
      lost.date(),
      -lost.units * costs.get(lost.productId)!,
      ACCOUNTS.otherExpense,
      'Selisih stock opname',
    ),
    change(
      'HAPUS',
      at(20, '15:00'),
      -discontinued.quantity * discontinued.costPrice,
      ACCOUNTS.otherExpense,
      'Kalender Dinding: Produk dihapus',
    ),
    ...school.find('cooperative/stock-in').map((receipt) => purchaseEntry(receipt, dayOf(receipt.date))),
    ...school.find('cooperative/sales').map((sale) =>
      saleEntry(
        sale,
        dayOf(sale.date),
        sumBy(sale.items, ({ productId, quantity }) => quantity * costs.get(productId)!),
      ),
    ),
  ]
}

/**
 * The first group fills record kinds that belong to the store, while addsToSeeds puts further rows
 * into kinds that other parts share. The supplier debt account is among them because one seeded
 * delivery is bought on credit and its entry names that account.
 */
export const storeSeeds: Family = {
  actions: [],
  seeds: {
    cakrawala: {
      'cooperative/products': seededProducts,
      'cooperative/product-categories': seededCategories,
      'cooperative/suppliers': seededSuppliers,
      'cooperative/sales': sold,
      'cooperative/stock-in': receipts,
      'cooperative/stock-movements': stockMovements,
      'cooperative/opname': stockCounts,
      'cooperative/vouchers': () => [
        {
          id: 'merdeka',
          code: 'MERDEKA',
          discount: 8000,
          description: 'Promo hari kemerdekaan',
          validUntil: addDays(today(), -1),
        },
        {
          id: 'semester',
          code: 'SEMESTERBARU',
          discount: 10_000,
          description: 'Perlengkapan awal semester',
          validUntil: addDays(today(), 30),
        },
        { id: 'hemat', code: 'HEMAT5', discount: 5000, description: '', validUntil: '' },
      ],
    },
  },
  addsToSeeds: {
    cakrawala: {
      'cooperative/journal': entries,
      'cooperative/saving-transactions': paidFromSavings,
      'cooperative/account': () => [payables],
    },
  },
}
