import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/403', screen: () => import('./ForbiddenPage') },
  { path: '/500', screen: () => import('./ServerErrorPage') },
  { path: '*', screen: () => import('./NotFoundPage') },
  { path: '/components-demo', screen: () => import('@/ui/frame/Kit'), roles: ['SUPERADMIN'], bare: true },
  {
    path: '/notifications/subscriptions',
    screen: () => import('./SubscriptionList'),
    capability: ['core.system.config.view', 'notify.send.test.whatsapp'],
  },
]
