/*
 * Registers the two planning screens, each loaded on demand and both with the same readers.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsTeachingDocuments as readers } from '@/curriculum/readers'

export const routes: ScreenRoute[] = [
  { path: '/kurikulum/atp', screen: () => import('./PlanningPage'), readers },
  { path: '/kurikulum/atp-templates', screen: () => import('./AtpTemplatePage'), readers },
]
