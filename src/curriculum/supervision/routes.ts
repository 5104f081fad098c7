/*
 * Registers the supervision page, loaded on demand, with the capabilities and posts tied to it.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/kurikulum/supervisi',
    screen: () => import('./SupervisiPage'),
    capability: ['curriculum.view', 'dashboard.view.kepsek'],
    posts: ['isKurikulum', 'isKepsek'],
  },
]
