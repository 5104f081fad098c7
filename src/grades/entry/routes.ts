/*
 * Maps three grade paths to one lazily imported page and the club path to another, each with its
 * readers.
 */
import type { ScreenRoute } from '@/core/screen'
import { gradesClubs, readsGradeBook } from '@/grades/readers'

export const routes: ScreenRoute[] = [
  ...['/rapor', '/rapor/input-nilai', '/rapor/nilai'].map((path): ScreenRoute => ({
    path,
    screen: () => import('./InputNilaiPage'),
    readers: readsGradeBook,
  })),
  { path: '/rapor/eskul', screen: () => import('./NilaiEskulPage'), readers: gradesClubs },
]
