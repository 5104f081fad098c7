import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/rapor/p5',
    screen: () => import('./P5Page'),
    capability: ['academic.activities.grades.update', 'rapor.manage', 'dashboard.view.kepsek'],
  },
]
