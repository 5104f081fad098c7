/*
 * Maps the plenary path to its page, imported on demand, and its readers.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsPlenary } from '@/students/readers'

export const routes: ScreenRoute[] = [
  { path: '/academic/pleno', screen: () => import('./AcademicPlenoPage'), readers: readsPlenary },
]
