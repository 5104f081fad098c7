import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/notifications/subscriptions',
    screen: () => import('./SubscriptionList'),
    capability: ['core.system.config.view', 'notify.send.test.whatsapp'],
  },
]
