/*
 * Holds the shapes of suppliers, purchases and stock receipts, with the pure functions that work
 * on them. A purchase is a form's state, with whole products in its lines; stockInRequest reduces
 * it to what the server is sent, and a receipt is what comes back in the list. The functions on
 * lines return a list and leave the given one untouched, which React state relies on. A product
 * occurs at most once among the lines, as its id is what finds them.
 */
import type { CoopProduct } from '@/cooperative/products/rules'
import { sumBy } from '@/cooperative/rules'
import { mentions } from '@/core/search'

/**
 * Serves as the blank form, as the source of the form's type and as the defaults for cleaning, so
 * a field added here reaches all three.
 */
export const EMPTY_SUPPLIER_FORM = { name: '', contact: '', phone: '', email: '', address: '', notes: '' }

export type SupplierFormValues = typeof EMPTY_SUPPLIER_FORM

export type CoopSupplier = SupplierFormValues & {
  id: string
  isActive: boolean
  totalPurchases: number
  totalValue: number
}

export type CoopStockInItem = {
  id: string
  quantity: number
  costPrice: number
  /** Null once it has been deleted. */
  Product?: { name: string; code: string } | null
}

export type CoopStockIn = Record<'id' | 'date' | 'supplier' | 'invoiceNumber' | 'paymentMethod' | 'notes', string> & {
  shippingFee: number
  items: CoopStockInItem[]
}

export type CoopPurchaseLine = { product: CoopProduct; quantity: number; costPrice: number }

/**
 * The shipping fee is null while its field is empty. Totals and the request both count that as 0.
 */
export type Purchase = Record<'supplier' | 'supplierId' | 'invoiceNumber' | 'notes' | 'paymentMethod', string> & {
  shippingFee: number | null
  items: CoopPurchaseLine[]
}

export type CoopPurchaseDraft = Purchase & { savedAt: string }

/**
 * One shared object, so its items must not be changed in place; the line functions below build new
 * arrays.
 */
export const blankPurchase: Purchase = {
  items: [],
  supplier: '',
  supplierId: '',
  invoiceNumber: '',
  notes: '',
  paymentMethod: 'CASH',
  shippingFee: 0,
}

type Priced = { items: { quantity: number; costPrice: number }[]; shippingFee: number | null }

/**
 * Accepts a purchase in progress as well as a stored receipt, since both have items and a fee.
 * Lines of 2 x 5,000 and 1 x 3,000 with a fee of 2,000 give units 3, goods 13,000 and total
 * 15,000.
 */
export function purchaseTotals({ items, shippingFee }: Priced) {
  const goods = sumBy(items, ({ quantity, costPrice }) => quantity * costPrice)
  return { units: sumBy(items, ({ quantity }) => quantity), goods, total: goods + (shippingFee ?? 0) }
}

export const lineOf = (lines: CoopPurchaseLine[], productId?: string) =>
  lines.find(({ product }) => product.id === productId)

/** A line that is there already stays as it is. */
export const withProduct = (lines: CoopPurchaseLine[], product: CoopProduct) =>
  lineOf(lines, product.id) ? lines : [...lines, { product, quantity: 1, costPrice: product.costPrice }]

/** A quantity of 0 or less removes the line. */
export const withLine = (lines: CoopPurchaseLine[], line: CoopPurchaseLine) =>
  lines
    .map((one) => (one.product.id === line.product.id ? { ...line, costPrice: Math.max(0, line.costPrice) } : one))
    .filter(({ quantity }) => quantity > 0)

/**
 * Removal goes through withLine with quantity 0, so a second press drops the line along with the
 * quantity and price entered for it.
 */
export function toggleProduct(lines: CoopPurchaseLine[], product: CoopProduct) {
  const line = lineOf(lines, product.id)
  return line ? withLine(lines, { ...line, quantity: 0 }) : withProduct(lines, product)
}

/**
 * The name of the listed supplier wins over the typed one, and a general name fills in when both
 * are empty. Blank optional texts become undefined, which JSON leaves out of the body.
 */
export const stockInRequest = (purchase: Purchase, suppliers: CoopSupplier[]) => ({
  supplier: suppliers.find(({ id }) => id === purchase.supplierId)?.name || purchase.supplier.trim() || 'Supplier Umum',
  supplierId: purchase.supplierId || undefined,
  invoiceNumber: purchase.invoiceNumber.trim() || undefined,
  notes: purchase.notes.trim() || undefined,
  paymentMethod: purchase.paymentMethod,
  shippingFee: purchase.shippingFee ?? 0,
  items: purchase.items.map(({ product, quantity, costPrice }) => ({ productId: product.id, quantity, costPrice })),
})

export type StockInRequest = ReturnType<typeof stockInRequest>

type Order = { label: string; next: PickerOrder; compare: (a: CoopProduct, b: CoopProduct) => number }
export type PickerOrder = 'name_asc' | 'name_desc' | 'cost_asc' | 'cost_desc'

const names = new Intl.Collator()

/**
 * Each order names its successor, so one button can step through all four and return to the first.
 * Swapping a and b is what reverses a direction.
 */
export const PICKER_ORDERS: Record<PickerOrder, Order> = {
  name_asc: { label: 'Nama (A ke Z)', next: 'name_desc', compare: (a, b) => names.compare(a.name, b.name) },
  name_desc: { label: 'Nama (Z ke A)', next: 'cost_asc', compare: (a, b) => names.compare(b.name, a.name) },
  cost_asc: { label: 'Harga Beli Terendah', next: 'cost_desc', compare: (a, b) => a.costPrice - b.costPrice },
  cost_desc: { label: 'Harga Beli Tertinggi', next: 'name_asc', compare: (a, b) => b.costPrice - a.costPrice },
}

export type StockInFilter = Record<'supplier' | 'startDate' | 'endDate', string>

export const receiptMatches = ({ supplier, invoiceNumber, notes, items }: CoopStockIn, search: string) =>
  mentions(search, supplier, invoiceNumber, notes, ...items.flatMap(({ Product }) => [Product?.name, Product?.code]))
