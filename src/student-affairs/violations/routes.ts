import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  // The school gives each reader the records that are theirs to see.
  { path: '/kesiswaan/pelanggaran', screen: () => import('./PelanggaranPage') },
]
