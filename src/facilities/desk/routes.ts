/*
 * Serves the same lazily imported desk page at two addresses, with equal sarprasPeople settings.
 */
import type { ScreenRoute } from '@/core/screen'
import { sarprasPeople } from '@/facilities/readers'

export const routes = ['/sarpras', '/sarpras/dashboard'].map((path): ScreenRoute => ({
  path,
  screen: () => import('./SarprasDashboardPage'),
  ...sarprasPeople,
}))
