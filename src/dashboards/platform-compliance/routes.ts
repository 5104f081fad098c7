/*
 * Registers one screen for two roles, its code loaded on demand.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/management/platform-compliance',
    screen: () => import('./PlatformComplianceView'),
    roles: ['ADMIN', 'SUPERADMIN'],
  },
]
