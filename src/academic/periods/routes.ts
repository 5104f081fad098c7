/*
 * Ties the paths of the year and semester pages to screens imported on demand and to their
 * readers.
 */
import { readsSemesters, readsYears } from '@/academic/readers'
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/academic/tahun-pelajaran', screen: () => import('./TahunPelajaranPage'), readers: readsYears },
  { path: '/academic/semester', screen: () => import('./SemesterPage'), readers: readsSemesters },
]
