/*
 * Lists the shell's screens as data, each with a dynamic import that loads its page when `screen`
 * is called; some entries also name the roles or capabilities that go with them.
 */
import type { ScreenRoute } from '@/core/screen'
import { platformRoles } from '@/platform/rules'

export const routes: ScreenRoute[] = [
  { path: '/403', screen: () => import('./ForbiddenPage') },
  { path: '/500', screen: () => import('./ServerErrorPage') },
  { path: '*', screen: () => import('./NotFoundPage') },
  { path: '/components-demo', screen: () => import('@/ui/frame/Kit'), roles: platformRoles, bare: true },
  {
    path: '/notifications/subscriptions',
    screen: () => import('./SubscriptionList'),
    capability: ['core.system.config.view', 'notify.send.test.whatsapp'],
  },
]
