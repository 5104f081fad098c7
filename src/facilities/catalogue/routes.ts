/*
 * Ties the catalogue path to its screen, with the settings of `sarprasPeople`.
 */
import type { ScreenRoute } from '@/core/screen'
import { sarprasPeople } from '@/facilities/readers'

export const routes: ScreenRoute[] = [
  {
    path: '/sarpras/catalog',
    screen: () => import('./SarprasCatalogPage'),
    ...sarprasPeople,
  },
]
