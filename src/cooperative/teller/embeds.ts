import { lazy } from 'react'

/** The counter as a dialog of the till. */
export const UnifiedCashierModal = lazy(() => import('./UnifiedCashierModal'))

export const QuickTransactionPanel = lazy(() => import('./QuickTransactionPanel'))
