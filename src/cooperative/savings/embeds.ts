import { lazy } from 'react'

/** With `own` it shows the signed-in user's accounts alone, also to an officer. */
export const Savings = lazy(() => import('./Savings'))

export const CategoriesTable = lazy(() => import('./CategoriesTable'))

export const SavingsPassbookPrintModal = lazy(() => import('./SavingsPassbookPrintModal'))
