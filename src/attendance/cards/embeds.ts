import { lazy } from 'react'

/** The front of an ID card, at its size on paper. */
export const PrintableCard = lazy(() => import('./PrintableCard'))
