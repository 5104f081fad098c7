/*
 * Splits the graduation screens from the main bundle: each loads when first rendered, under a
 * Suspense boundary.
 */
import { lazy } from 'react'

export const BastIjazahView = lazy(() => import('./BastIjazahView'))
export const BastIjazahModal = lazy(() => import('./BastIjazahModal'))
export const DknView = lazy(() => import('./DknView'))
export const DknPrintModal = lazy(() => import('./DknPrintModal'))
