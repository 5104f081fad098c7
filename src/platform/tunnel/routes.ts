/*
 * Registers the tunnel page, loaded on demand, for the administrator roles.
 */
import type { ScreenRoute } from '@/core/screen'
import { administratorRoles } from '@/platform/rules'

export const routes: ScreenRoute[] = [
  { path: '/settings/tamsu-tunnel', screen: () => import('./TamsuTunnelPage'), roles: administratorRoles },
]
