/*
 * Leads both attendance addresses to one page, loaded when first opened.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/attendance/ops', screen: () => import('./AttendanceOpsPage') },
  { path: '/attendance/sesi', screen: () => import('./AttendanceOpsPage') },
]
