/*
 * Maps the paths of the attendance screens to pages that are imported on demand. Three routes
 * carry capabilities and posts; the two dashboard paths carry neither.
 */
import type { ScreenRoute } from '@/core/screen'

/**
 * One import function serves both dashboard paths, so they lead to the same module.
 */
const dashboard = () => import('./AttendanceDashboardPage')
const monitoring = () => import('./MonitoringPage')

export const routes: ScreenRoute[] = [
  { path: '/attendance', screen: dashboard },
  { path: '/attendance/dashboard', screen: dashboard },
  {
    path: '/attendance/monitoring',
    screen: monitoring,
    capability: ['attendance.reports.view', 'curriculum.view'],
    posts: ['isKurikulum', 'isKepsek'],
  },
  {
    path: '/attendance/settings',
    screen: () => import('./KejadianKhususPage'),
    capability: ['curriculum.manage', 'dashboard.view.kepsek', 'dashboard.view.kesiswaan'],
    posts: ['isKurikulum', 'isKepsek', 'isKesiswaan'],
  },
  {
    path: '/kurikulum/rekap-kbm',
    screen: () => import('./RekapKBMView'),
    capability: ['curriculum.view', 'dashboard.view.kepsek'],
    posts: ['isKurikulum', 'isKepsek'],
  },
]
