import { lazy } from 'react'

/** Reads the cooperative's profile and prints by itself, unless `coopSettings` and `printReceipt` are given. */
export const ReceiptModal = lazy(() => import('./ReceiptModal'))

/** The signed-in member's purchases, with their receipts. `card` draws one on a phone. */
export const SalesHistoryTable = lazy(() => import('./SalesHistoryTable'))
