import { lazy } from 'react'

// Within a desk each takes `hideLayout`.

/** The section "akuntansi": journal, ledger, statements and payroll deductions. */
export const Accounting = lazy(() => import('./Accounting'))

export const CashBankPage = lazy(() => import('./CashBankPage'))

export const ChartOfAccountsPage = lazy(() => import('./ChartOfAccountsPage'))
