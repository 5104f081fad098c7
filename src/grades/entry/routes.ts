import type { ScreenRoute } from '@/core/screen'
import { gradesClubs } from '@/grades/readers'

export const routes: ScreenRoute[] = [
  ...['/rapor', '/rapor/input-nilai', '/rapor/nilai'].map((path): ScreenRoute => ({
    path,
    screen: () => import('./InputNilaiView'),
    capability: ['academic.activities.grades.update', 'rapor.manage', 'dashboard.view.kepsek'],
  })),
  { path: '/rapor/eskul', screen: () => import('./NilaiEskulPage'), readers: gradesClubs },
]
