/*
 * Maps the two addresses to screens, each imported only when its function is called.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/hubin', screen: () => import('./HubinWorkspacePage') },
  { path: '/hubin/dashboard', screen: () => import('./HubinDashboardPage') },
]
