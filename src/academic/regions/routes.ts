/*
 * Registers the region page, loaded on demand, for `SUPERADMIN` only.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  // All schools share them.
  { path: '/superadmin/wilayah', screen: () => import('./WilayahPresetsPage'), roles: ['SUPERADMIN'] },
]
