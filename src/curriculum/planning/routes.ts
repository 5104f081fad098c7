import type { ScreenRoute } from '@/core/screen'

const roles = ['GURU', 'ADMIN']

export const routes: ScreenRoute[] = [
  { path: '/kurikulum/atp', screen: () => import('./PlanningPage'), roles },
  { path: '/kurikulum/atp-templates', screen: () => import('./AtpTemplatePage'), roles },
]
