import type { ScreenRoute } from '@/core/screen'

// Each page says itself who may see it: posts count, too.
export const routes: ScreenRoute[] = [
  { path: '/kesiswaan/program-dhuha', screen: () => import('./PembiasaanDhuhaPage') },
  { path: '/kesiswaan/program-ketarunaan', screen: () => import('./ProgramKetarunaanPage') },
]
