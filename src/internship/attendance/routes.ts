/*
 * Ties the two attendance screens to their paths and capabilities; each is imported only when its
 * `screen` is called.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/hubin/absensi',
    screen: () => import('./AbsensiPklSection'),
    capability: ['hubin.self.pkl', 'hubin.pkl.view.list', 'hubin.absensi.view.history'],
  },
  {
    path: '/hubin/monitoring',
    screen: () => import('./MonitoringPklSection'),
    capability: ['hubin.pkl.view.list', 'hubin.logbook.manage', 'hubin.guidance.manage'],
  },
]
