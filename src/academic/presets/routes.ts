import type { ScreenRoute } from '@/core/screen'

// What stands here is offered to every school.
const roles = ['SUPERADMIN']

export const routes: ScreenRoute[] = [
  { path: '/superadmin/jurusan-presets', screen: () => import('./JurusanPresetsPage'), roles },
  { path: '/superadmin/topik-presets', screen: () => import('./TopikPresetsPage'), roles },
]
