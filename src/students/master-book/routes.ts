/*
 * Declares one screen route whose page module is imported only when it is needed.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/academic/buku-induk',
    screen: () => import('./BukuIndukPage'),
    capability: 'academic.students.view.list',
    posts: ['isKurikulum', 'isKesiswaan', 'isTUKepala'],
  },
]
