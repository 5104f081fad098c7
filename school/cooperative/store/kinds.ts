import type { BillPurchase, PpobService } from '../../../src/cooperative/bills/rules.ts'
import type {
  CoopOpname,
  CoopStockMovement,
  CoopProduct,
  CoopProductCategory,
} from '../../../src/cooperative/products/rules.ts'
import type { CoopStockIn, CoopSupplier } from '../../../src/cooperative/purchases/rules.ts'
import type { CoopSale } from '../../../src/cooperative/receipts/rules.ts'
import type { CoopVoucher, PointEntry } from '../../../src/cooperative/vouchers/rules.ts'

type StockIn = Omit<CoopStockIn, 'items'> & {
  supplierId: string | null
  invoiceNumber: string
  items: { productId: string; quantity: number; costPrice: number }[]
}

declare module '../../engine/kinds.ts' {
  interface Kinds {
    'cooperative/products': CoopProduct
    'cooperative/product-categories': CoopProductCategory
    'cooperative/stock-movements': CoopStockMovement & { productId: string }
    'cooperative/opname': CoopOpname
    'cooperative/suppliers': Omit<CoopSupplier, 'totalPurchases' | 'totalValue'>
    'cooperative/stock-in': StockIn
    /** As its receipt shows it, also to the buyer: what the goods had cost stands in the journal alone. */
    'cooperative/sales': CoopSale
    'cooperative/vouchers': CoopVoucher
    /** Points are earned by sales; only what is spent of them is kept. */
    'cooperative/point-exchanges': PointEntry & { memberId: string }
    'cooperative/bill-products': PpobService & { cost: number }
    'cooperative/bills': BillPurchase & Record<'id' | 'date' | 'memberId', string>
  }
}
