/*
 * Declares the /settings route, whose screen loads through a dynamic import.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/settings',
    screen: () => import('./SettingsPage'),
    capability: ['core.system.config.view', 'core.sekolah.view.profile'],
  },
]
