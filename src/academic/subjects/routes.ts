/*
 * Registers two screens, loaded when visited: one restricted by readers, one by role.
 */
import { readsSubjects } from '@/academic/readers'
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/academic/mapel', screen: () => import('./MapelPage'), readers: readsSubjects },
  { path: '/superadmin/mapel-presets', screen: () => import('./MapelPresetsPage'), roles: ['SUPERADMIN'] },
]
