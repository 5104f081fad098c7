import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [{ path: '/rapor/staging', screen: () => import('./RaporStagingPage') }]
