/*
 * Gives the exam desk's one route, whose page loads on demand.
 */
import type { ScreenRoute } from '@/core/screen'
import { overseesExams } from '@/exams/readers'

export const routes: ScreenRoute[] = [
  { path: '/cbt/sesi', screen: () => import('./CbtSesiPage'), readers: overseesExams },
]
