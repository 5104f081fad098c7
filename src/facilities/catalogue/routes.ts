import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/sarpras/catalog',
    screen: () => import('./SarprasCatalogPage'),
    capability: ['sarpras.inventory.view.list', 'sarpras.inventory.manage', 'sarpras.view', 'sarpras.manage'],
  },
]
