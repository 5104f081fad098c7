/*
 * Registers two lazily imported screens, one limited by the `readsTeachingDocuments` rule, the
 * other to the SUPERADMIN role.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsTeachingDocuments } from '@/curriculum/readers'

export const routes: ScreenRoute[] = [
  { path: '/kurikulum/perangkat', screen: () => import('./PerangkatAjarPage'), readers: readsTeachingDocuments },
  { path: '/superadmin/library-templates', screen: () => import('./LibraryTemplatesPage'), roles: ['SUPERADMIN'] },
]
