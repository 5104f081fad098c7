import { categoryKey, type CoopProduct } from '@/cooperative/store/rules'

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
