/*
 * Registers the transition page under its path, with its capability and post.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/academic/transition',
    screen: () => import('./AcademicTransitionPage'),
    capability: 'academic.transitions.manage',
    posts: ['isKurikulum'],
  },
]
