/*
 * Registers the staff list's screen, whose code loads when opened.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsStaff } from '@/teachers/readers'

export const routes: ScreenRoute[] = [
  { path: '/academic/guru', screen: () => import('./GuruPage'), readers: readsStaff },
]
