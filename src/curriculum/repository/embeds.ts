import { lazy } from 'react'

/** A teacher's own teaching documents. */
export const PerangkatAjarView = lazy(() => import('./PerangkatAjarView'))
export const PerangkatAjarReviewModal = lazy(() => import('./PerangkatAjarReviewModal'))
export const PerangkatAjarRolloverModal = lazy(() => import('./PerangkatAjarRolloverModal'))
