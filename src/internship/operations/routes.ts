/*
 * Ties the paths for placements, attendance and monitoring to their screens and the capabilities
 * listed for them. The screens are imported inside functions, so their code is loaded when a route
 * calls for it, not with this list.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/hubin/penempatan',
    screen: () => import('@/internship/operations/placements/PenempatanPklPage'),
    capability: ['hubin.pkl.view.list', 'hubin.pkl.manage', 'hubin.guidance.manage'],
  },
  {
    path: '/hubin/absensi',
    screen: () => import('@/internship/operations/attendance/AbsensiPklSection'),
    capability: ['hubin.self.pkl', 'hubin.pkl.view.list', 'hubin.absensi.view.history'],
  },
  {
    path: '/hubin/monitoring',
    screen: () => import('@/internship/operations/attendance/MonitoringPklSection'),
    capability: ['hubin.pkl.view.list', 'hubin.logbook.manage', 'hubin.guidance.manage'],
  },
]
