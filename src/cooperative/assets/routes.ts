/*
 * Ties the asset page's path to its on-demand import and the capabilities that concern it.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/cooperative/assets',
    screen: () => import('./CooperativeAssetsPage'),
    capability: ['cooperative.assets.view.list', 'cooperative.assets.create', 'cooperative.assets.manage'],
  },
]
