/*
 * Maps the two platform screens to lazily loaded pages, both limited to platformRoles.
 */
import type { ScreenRoute } from '@/core/screen'
import { platformRoles } from '@/platform/rules'

export const routes: ScreenRoute[] = [
  { path: '/superadmin', screen: () => import('./DashboardPage'), roles: platformRoles },
  { path: '/tenants', screen: () => import('./TenantsPage'), roles: platformRoles },
]
