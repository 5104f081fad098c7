/*
 * Registers the update page, loaded on demand, for the platform roles.
 */
import type { ScreenRoute } from '@/core/screen'
import { platformRoles } from '@/platform/rules'

export const routes: ScreenRoute[] = [
  { path: '/settings/system-update', screen: () => import('./SystemUpdatePage'), roles: platformRoles },
]
