/*
 * Registers the dashboard's address and loads its screen on demand.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [{ path: '/dashboard', screen: () => import('./DashboardOverview') }]
