/*
 * Registers the placements screen, loaded on demand, with its path and capabilities.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/hubin/penempatan',
    screen: () => import('./PenempatanPklPage'),
    capability: ['hubin.pkl.view.list', 'hubin.pkl.manage', 'hubin.guidance.manage'],
  },
]
