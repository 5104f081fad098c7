import type { ScreenRoute } from '@/core/screen'

export const routes = ['/sarpras', '/sarpras/dashboard'].map((path): ScreenRoute => ({
  path,
  screen: () => import('./SarprasDashboardPage'),
  capability: ['sarpras.view', 'sarpras.manage', 'sarpras.inventory.view.list', 'sarpras.inventory.manage'],
}))
