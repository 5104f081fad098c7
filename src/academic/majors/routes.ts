/*
 * Puts the majors page at its path, loading it on demand.
 */
import { readsMajors } from '@/academic/readers'
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/academic/jurusan', screen: () => import('./JurusanPage'), readers: readsMajors },
]
