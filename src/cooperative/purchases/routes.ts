/*
 * Registers the supplier list as a screen, loaded on demand, together with the capabilities tied
 * to it.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/cooperative/suppliers',
    screen: () => import('./Suppliers'),
    capability: [
      'cooperative.store.products.view.list',
      'cooperative.store.products.update',
      'cooperative.store.inventory.manage',
    ],
  },
]
