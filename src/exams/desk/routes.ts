import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/cbt/sesi', screen: () => import('./CbtSesiPage'), capability: ['cbt.exam.manage', 'cbt.exam.view'] },
]
