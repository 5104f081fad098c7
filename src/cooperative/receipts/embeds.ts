import { lazy } from 'react'

export const ReceiptModal = lazy(() => import('./ReceiptModal'))

/** The signed-in member's purchases, with their receipts. `card` draws one on a phone. */
export const SalesHistoryTable = lazy(() => import('./SalesHistoryTable'))
