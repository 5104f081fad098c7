import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/hubin/mitra',
    screen: () => import('./MitraIndustriPage'),
    capability: ['hubin.partners.manage', 'hubin.mou.view.list', 'hubin.guidance.manage', 'hubin.pkl.view.list'],
  },
]
