import { lazy } from 'react'

/** A teacher's question banks, below what they have to write. */
export const CbtBankSoalView = lazy(() => import('./CbtBankSoalView'))
