/*
 * Declares the route of the repairs screen, adding one capability to those of sarprasPeople.
 */
import type { ScreenRoute } from '@/core/screen'
import { sarprasPeople } from '@/facilities/readers'

export const routes: ScreenRoute[] = [
  {
    path: '/sarpras/maintenance',
    screen: () => import('./SarprasMaintenancePage'),
    posts: sarprasPeople.posts,
    capability: ['sarpras.repairs.manage', ...sarprasPeople.capability],
  },
]
