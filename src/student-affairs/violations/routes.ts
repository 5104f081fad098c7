import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  // The school gives each reader the records that are theirs to see.
  { path: '/kesiswaan/pelanggaran', screen: () => import('./PelanggaranPage') },
  { path: '/kesiswaan/monitoring', screen: () => import('./MonitoringKesiswaanPage'), capability: 'kesiswaan.view' },
  { path: '/kesiswaan/cetak-berkas', screen: () => import('./CetakBerkasKesiswaanPage'), capability: 'kesiswaan.view' },
]
