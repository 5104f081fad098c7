import { lazy } from 'react'

/** A teacher's question banks, below what they have to write. */
export const CbtBankSoalView = lazy(() => import('./CbtBankSoalView'))

/** Makes or changes a bank. */
export const CbtBankSoalFormModal = lazy(() => import('./CbtBankSoalFormModal'))
