/*
 * Registers the lesson hours page under its path, loaded on demand, together with its capabilities
 * and posts.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/kurikulum/jam-kbm',
    screen: () => import('./JamKBMView'),
    capability: ['curriculum.manage', 'academic.schedules.view.list'],
    posts: ['isKurikulum'],
  },
]
