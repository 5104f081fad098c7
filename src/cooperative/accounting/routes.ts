/*
 * Three screens, each loaded on demand, share one list of capabilities. Viewing rights are among
 * them, so opening a page does not imply writing; `useKeepsBooks` decides that separately.
 */
import type { Capability } from '@/core/auth'
import type { ScreenRoute } from '@/core/screen'

const capability: Capability[] = [
  'cooperative.accounting.manage',
  'cooperative.reports.view.financial',
  'cooperative.reports.view.daily',
  'cooperative.reports.view.monthly',
]

export const routes: ScreenRoute[] = [
  { path: '/cooperative/accounting', screen: () => import('./Accounting'), capability },
  { path: '/cooperative/cash-bank', screen: () => import('./CashBankPage'), capability },
  { path: '/cooperative/chart-of-accounts', screen: () => import('./ChartOfAccountsPage'), capability },
]
