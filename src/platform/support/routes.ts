import type { ScreenRoute } from '@/core/screen'
import { administratorRoles, platformRoles } from '@/platform/rules'

export const routes: ScreenRoute[] = [
  { path: '/support', screen: () => import('./SupportHelpdeskPage'), roles: [...administratorRoles, 'GURU', 'TENDIK'] },
  { path: '/superadmin/support', screen: () => import('./SupportHelpdeskPage'), roles: platformRoles },
]
