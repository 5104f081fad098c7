import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/correspondence/mutasi',
    screen: () => import('./MutasiSiswaPage'),
    capability: 'correspondence.outbox.manage',
  },
]
