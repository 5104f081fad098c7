import type { ScreenRoute } from '@/core/screen'

/** Where pages of modules begin that are not complete yet. A page that exists comes before these by itself. */
const comingModules = ['hubin']

export const routes: ScreenRoute[] = [
  { path: '/403', screen: () => import('./ForbiddenPage') },
  { path: '/500', screen: () => import('./ServerErrorPage') },
  { path: '*', screen: () => import('./NotFoundPage') },
  ...comingModules.map((name): ScreenRoute => ({
    path: `/${name}/*`,
    screen: () => import('./ComingModulePage'),
    placeholder: true,
  })),
  {
    path: '/notifications/subscriptions',
    screen: () => import('./SubscriptionList'),
    capability: ['core.system.config.view', 'notify.send.test.whatsapp'],
  },
]
