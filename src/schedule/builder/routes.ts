import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/kurikulum/jadwal',
    screen: () => import('./JadwalPelajaranView'),
    capability: 'academic.schedules.view.list',
  },
]
