import { lazy } from 'react'

/** The till, and for whoever is no cashier the catalogue. Within a desk it takes `hideLayout`. */
export const POS = lazy(() => import('./POS'))
