/*
 * Registers the KOSP builder screen, loaded on demand, with its path and capability.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/kurikulum/kosp',
    screen: () => import('./KospBuilderPage'),
    capability: 'curriculum.manage',
    posts: ['isKurikulum'],
  },
]
