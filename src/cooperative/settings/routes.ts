/*
 * Declares the settings route, whose screen is imported on demand, with the capabilities and posts
 * that go with it.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/cooperative/settings',
    screen: () => import('./Settings'),
    capability: ['coop.manage', 'cooperative.settings.manage', 'cooperative.shu.manage'],
    posts: ['isKoperasiHead', 'isKoperasiFinance', 'isKoperasiSecretary'],
  },
]
