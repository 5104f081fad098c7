/*
 * Registers the office's monitoring and printing screens, each imported only when its `screen`
 * function is called and bound to the same capability and post.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/kesiswaan/monitoring',
    screen: () => import('./MonitoringKesiswaanPage'),
    capability: 'kesiswaan.view',
    posts: ['isKesiswaan'],
  },
  {
    path: '/kesiswaan/cetak-berkas',
    screen: () => import('./CetakBerkasKesiswaanPage'),
    capability: 'kesiswaan.view',
    posts: ['isKesiswaan'],
  },
]
