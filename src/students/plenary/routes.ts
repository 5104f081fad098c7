import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/academic/pleno', screen: () => import('./AcademicPlenoPage'), capability: 'academic.pleno.view' },
]
