/*
 * Declares the addresses of the register and of a single student, both spreading the same readers,
 * so a change of access there reaches both.
 */
import type { ScreenRoute } from '@/core/screen'

const readers = {
  capability: ['academic.students.view.list', 'academic.homeroom.manage'],
  posts: ['isKurikulum', 'isKesiswaan', 'isTUKepala', 'isWaliKelas'],
} satisfies Partial<ScreenRoute>

export const routes: ScreenRoute[] = [
  { path: '/academic/siswa', screen: () => import('./SiswaPage'), ...readers },
  {
    path: '/academic/siswa/:id',
    screen: () => import('./ProfileLink'),
    ...readers,
    example: '/academic/siswa/siswa-0001',
  },
]
