/*
 * Registers the assignments screen, imported on demand, with readsAssignments as its readers.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsAssignments } from '@/teachers/readers'

export const routes: ScreenRoute[] = [
  { path: '/kurikulum/guru-mapel', screen: () => import('./GuruMapelView'), readers: readsAssignments },
]
