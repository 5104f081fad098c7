import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/cbt/jadwal',
    screen: () => import('./CbtJadwalPage'),
    capability: ['academic.activities.grades.update', 'cbt.exam.manage', 'cbt.exam.view'],
  },
]
