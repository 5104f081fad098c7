/*
 * Ties the settings screen, loaded on demand, to its address and capabilities.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/hubin/settings',
    screen: () => import('./HubinSettingsView'),
    capability: ['hubin.partners.manage', 'hubin.pkl.manage'],
  },
]
