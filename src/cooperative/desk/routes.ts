import type { ScreenRoute } from '@/core/screen'

// Who is no officer gets the members' portal.
export const routes: ScreenRoute[] = [
  { path: '/cooperative/dashboard', screen: () => import('./CooperativeDashboard') },
]
