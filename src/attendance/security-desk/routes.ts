/*
 * Lists the four screens of the desk, each behind a dynamic import so that its code loads when
 * screen() is called, and each with its own condition of access.
 */
import { keepsGate, readsGuestBook } from '@/attendance/readers'
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/attendance/gate-scanner', screen: () => import('./SatpamDashboard'), readers: keepsGate },
  { path: '/attendance/buku-tamu', screen: () => import('./LogAksesGerbangPage'), readers: readsGuestBook },
  { path: '/attendance/devices', screen: () => import('./DeviceManagementPage'), roles: ['ADMIN', 'SUPERADMIN'] },
  {
    path: '/attendance/face-templates',
    screen: () => import('./FaceTemplatePage'),
    capability: ['attendance.gate.scan', 'attendance.scan'],
  },
]
