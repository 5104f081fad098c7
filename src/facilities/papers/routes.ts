/*
 * Registers the print page, whose code is imported only when screen is called.
 */
import type { ScreenRoute } from '@/core/screen'
import { sarprasPeople } from '@/facilities/readers'

export const routes: ScreenRoute[] = [
  {
    path: '/sarpras/cetak-berkas',
    screen: () => import('./CetakBerkasSarprasPage'),
    ...sarprasPeople,
  },
]
