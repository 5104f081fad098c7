/*
 * Maps the path of the members screen to its lazily loaded component and the capabilities that go
 * with it.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/cooperative/members',
    screen: () => import('./Members'),
    capability: [
      'cooperative.members.view.list',
      'cooperative.members.create',
      'cooperative.members.update',
      'cooperative.members.activate',
      'cooperative.members.manage',
    ],
  },
]
