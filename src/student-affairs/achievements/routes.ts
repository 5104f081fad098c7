import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [{ path: '/kesiswaan/prestasi', screen: () => import('./PrestasiView') }]
