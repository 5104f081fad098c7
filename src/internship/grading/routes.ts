/*
 * Ties the grading page's path to its capabilities and loads it on demand.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/hubin/nilai-pkl',
    screen: () => import('./InputNilaiPklPage'),
    capability: ['hubin.guidance.manage', 'hubin.pkl.manage'],
  },
]
