/*
 * Registers the evaluation screen, whose code is loaded once `screen` is called.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/kurikulum/evaluasi-kinerja',
    screen: () => import('./EvaluasiKinerjaGuruView'),
    capability: ['curriculum.view', 'dashboard.view.kepsek'],
    posts: ['isKurikulum', 'isKepsek'],
  },
]
