/*
 * Declares two screens of the curriculum desk, each behind a dynamic import that runs when
 * `screen` is called, with its capabilities and posts.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/kurikulum/dashboard',
    screen: () => import('./KurikulumDashboard'),
    capability: ['curriculum.view', 'dashboard.view.kepsek'],
    posts: ['isKurikulum', 'isKepsek'],
  },
  {
    path: '/attendance/guru-monitoring',
    screen: () => import('./GuruMonitoringPage'),
    capability: ['attendance.reports.view', 'curriculum.view'],
    posts: ['isKurikulum', 'isKepsek'],
  },
]
