import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/sarpras/maintenance',
    screen: () => import('./SarprasMaintenancePage'),
    capability: ['sarpras.repairs.manage', 'sarpras.inventory.view.list', 'sarpras.view', 'sarpras.manage'],
  },
]
