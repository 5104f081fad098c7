import type { ScreenRoute } from '@/core/screen'

// Duty teachers and the office come here by their posts, so the pages themselves see who may.
export const routes: ScreenRoute[] = [
  { path: '/attendance/gate-scanner', screen: () => import('./SatpamDashboard') },
  { path: '/attendance/buku-tamu', screen: () => import('./LogAksesGerbangPage') },
  { path: '/attendance/devices', screen: () => import('./DeviceManagementPage'), roles: ['ADMIN', 'SUPERADMIN'] },
  {
    path: '/attendance/face-templates',
    screen: () => import('./FaceTemplatePage'),
    capability: ['attendance.gate.scan', 'attendance.scan'],
  },
]
