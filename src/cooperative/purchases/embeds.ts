import { lazy } from 'react'

/** Within a desk it takes `hideLayout`. */
export const Suppliers = lazy(() => import('./Suppliers'))

export const ProductStockInTab = lazy(() => import('./ProductStockInTab'))

export const ProductHistoryTab = lazy(() => import('./ProductHistoryTab'))
