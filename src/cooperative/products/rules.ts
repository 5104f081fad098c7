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

/** What a scanner has read, or a cashier typed whole. */
export const productWithCode = (products: CoopProduct[] | undefined, code: string) =>
  products?.find((product) => product.code.toLowerCase() === code.trim().toLowerCase())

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
export function initialsOf(name: string) {
  const [first, second] = name.split(/\s+/).filter(Boolean)
  if (!first) return 'PR'
  return second ? `${first[0]}${second[0]}`.toUpperCase() : first.slice(0, 2)
}

export const PRODUCT_TYPES = ['Default', 'Barang Fisik', 'Jasa / Layanan']

export type ProductFormData = Omit<CoopProduct, 'id'>

export type ProductTab = 'catalog' | 'inventory' | 'stock-in' | 'history' | 'categories' | 'opname' | 'inventory-report'

/** By `categoryKey`. */
export function categoryStatistics(products: CoopProduct[]) {
  const statistics = new Map<string, { productCount: number; totalStock: number }>()
  for (const { category, stock } of products) {
    const { productCount = 0, totalStock = 0 } = statistics.get(categoryKey(category)) ?? {}
    statistics.set(categoryKey(category), { productCount: productCount + 1, totalStock: totalStock + stock })
  }
  return statistics
}

/** What came in, what went out, and the stock afterwards. */
export type CoopStockMovement = Record<'id' | 'timestamp' | 'reason', string> &
  Record<'masuk' | 'keluar' | 'stok', number>

/** By the device's clock. */
export function splitMovementTimestamp(timestamp: string) {
  const at = new Date(timestamp)
  const clock = [at.getHours(), at.getMinutes(), at.getSeconds()].map((part) => String(part).padStart(2, '0'))
  return {
    time: `${clock.join(':')}.${String(at.getMilliseconds()).padStart(3, '0')}`,
    day: String(at.getDate()),
    monthYear: at.toLocaleDateString('id-ID', { month: 'short', year: 'numeric' }),
  }
}

export type CoopOpnameItem = Record<'productId' | 'name' | 'code', string> & {
  /** When it was counted. */
  systemStock: number
  physicalStock: number
  /** Counted less recorded. */
  difference?: number
}

export type CoopOpname = Record<'id' | 'opnameNumber' | 'status' | 'date', string> & { items: CoopOpnameItem[] }

export const differingCount = ({ items }: Pick<CoopOpname, 'items'>) =>
  items.filter(({ difference }) => difference !== 0).length
