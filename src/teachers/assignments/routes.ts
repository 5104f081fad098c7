import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [{ path: '/kurikulum/guru-mapel', screen: () => import('./GuruMapelView') }]
