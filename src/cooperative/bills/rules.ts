/**
 * Shapes of an offered service and of a purchase request.
 */
export type PpobService = { id: string; name: string; price: number; provider: string; type: string }

export type BillPurchase = { productId: string; customerNo: string; amount: number }
