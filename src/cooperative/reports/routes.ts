/*
 * Registers the sales and inventory reports as screens, with the capabilities tied to them. Both
 * are imported on demand, so their code loads when the route calls for it.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/cooperative/sales-report',
    screen: () => import('./SalesReportPage'),
    capability: [
      'coop.pos.access',
      'cooperative.pos.access',
      'cooperative.store.orders.manage',
      'cooperative.store.transactions.view',
      'cooperative.reports.view.financial',
    ],
  },
  {
    path: '/cooperative/inventory-report',
    screen: () => import('./LaporanInventori'),
    capability: 'cooperative.reports.view.financial',
  },
]
