import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/kesiswaan/jadwal-kegiatan',
    screen: () => import('./JadwalKegiatanPage'),
    capability: ['kesiswaan.view', 'academic.schedules.manage'],
  },
]
