/*
 * Declares the two placement screens. Each page is imported on demand and names the capability and
 * posts it is meant for.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/academic/ppdb-mapping',
    screen: () => import('./PpdbMappingPage'),
    capability: 'academic.students.manage',
    posts: ['isKurikulum', 'isTUKepala'],
  },
  {
    path: '/academic/registrasi-siswa',
    screen: () => import('./RegistrasiSiswaPage'),
    capability: 'academic.students.view.list',
    posts: ['isKurikulum', 'isKesiswaan', 'isTUKepala'],
  },
]
