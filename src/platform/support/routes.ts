/*
 * Registers one lazily loaded support screen under two addresses, one guarded by readers, the
 * other by platform roles.
 */
import type { ScreenRoute } from '@/core/screen'
import { asksForHelp } from '@/platform/readers'
import { platformRoles } from '@/platform/rules'

export const routes: ScreenRoute[] = [
  { path: '/support', screen: () => import('./SupportHelpdeskPage'), readers: asksForHelp },
  { path: '/superadmin/support', screen: () => import('./SupportHelpdeskPage'), roles: platformRoles },
]
