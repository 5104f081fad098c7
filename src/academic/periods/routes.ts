import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/academic/tahun-pelajaran', screen: () => import('./TahunPelajaranPage') },
  { path: '/academic/semester', screen: () => import('./SemesterPage') },
]
