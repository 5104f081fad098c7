import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/kurikulum/perangkat', screen: () => import('./PerangkatAjarPage') },
  { path: '/superadmin/library-templates', screen: () => import('./LibraryTemplatesPage'), roles: ['SUPERADMIN'] },
]
