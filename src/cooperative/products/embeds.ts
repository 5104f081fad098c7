import { lazy } from 'react'

/** The catalogue, and for store staff its back office. Within a desk it takes `hideLayout`. */
export const Products = lazy(() => import('./Products'))
