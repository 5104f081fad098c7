import { lazy } from 'react'

/** With `own` it shows the signed-in user's loans alone, also to an officer. */
export const Loans = lazy(() => import('./Loans'))

/** Takes `loanId` and `onClose`, and `isModal` inside a dialog that has a way out of its own. */
export const LoanDetail = lazy(() => import('./LoanDetailView'))
