/*
 * Registers the structure screen and the standards screen with their access conditions; `screen`
 * imports the page when it is called.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/kurikulum/struktur',
    screen: () => import('./MasterStrukturPage'),
    capability: ['curriculum.view', 'dashboard.view.kepsek'],
    posts: ['isKurikulum', 'isKepsek'],
  },
  { path: '/superadmin/kurikulum-standards', screen: () => import('./KurikulumStandardsPage'), roles: ['SUPERADMIN'] },
]
