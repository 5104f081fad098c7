/*
 * Registers the period page, loaded on demand, with the capabilities and posts tied to it.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/kurikulum/periode-kbm',
    screen: () => import('./PeriodeKbmPage'),
    capability: ['curriculum.manage', 'academic.schedules.view.list'],
    posts: ['isKurikulum'],
  },
]
