/*
 * Declares the route of one screen, whose module is imported only when `screen` is called.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/academic/dapodik',
    screen: () => import('./DapodikIntegrationPage'),
    capability: 'academic.dapodik.view',
    posts: ['isKurikulum', 'isTUKepala'],
  },
]
