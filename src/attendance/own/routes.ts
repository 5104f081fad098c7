/*
 * Serves one page under two paths, loading its code on demand.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/attendance/my-attendance', screen: () => import('./MyAttendancePage') },
  { path: '/my-attendance', screen: () => import('./MyAttendancePage') },
]
