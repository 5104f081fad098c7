import type { ScreenRoute } from '@/core/screen'

const capability: ScreenRoute['capability'] = ['academic.students.view.list', 'academic.homeroom.manage']

export const routes: ScreenRoute[] = [
  { path: '/academic/siswa', screen: () => import('./SiswaPage'), capability },
  {
    path: '/academic/siswa/:id',
    screen: () => import('./ProfileLink'),
    capability,
    example: '/academic/siswa/siswa-0001',
  },
]
