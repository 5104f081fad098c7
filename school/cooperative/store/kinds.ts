import type { CoopReceiptSale } from '../../../src/cooperative/governance/rules.ts'
import type { Doc } from '../../engine/rows.ts'

declare module '../../engine/kinds.ts' {
  interface Kinds {
    'cooperative/products': Doc
    /** The profit sharing reads `memberId`, `date` and `total`, and shows members their own receipts. */
    'cooperative/sales': CoopReceiptSale
  }
}
