import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/academic/mapel', screen: () => import('./MapelPage') },
  { path: '/superadmin/mapel-presets', screen: () => import('./MapelPresetsPage'), roles: ['SUPERADMIN'] },
]
