/*
 * Declares one screen, whose page is imported only when `screen` is called.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/hubin/cetak-berkas',
    screen: () => import('./CetakBerkasHubinPage'),
    capability: ['hubin.pkl.manage', 'hubin.pkl.view.list'],
  },
]
