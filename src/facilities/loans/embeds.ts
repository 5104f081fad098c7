/*
 * Lazy entries to the loan screens for use elsewhere; each needs a Suspense boundary above it.
 */
import { lazy } from 'react'

export const QuickScanLoanModal = lazy(() => import('./QuickScanLoanModal'))
export const SarprasLoansPage = lazy(() => import('./SarprasLoansPage'))
export const SarprasPeminjamanTab = lazy(() => import('./SarprasPeminjamanTab'))
