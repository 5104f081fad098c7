import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/sarpras/cetak-berkas',
    screen: () => import('./CetakBerkasSarprasPage'),
    capability: ['sarpras.inventory.view.list', 'sarpras.inventory.manage', 'sarpras.view', 'sarpras.manage'],
  },
]
