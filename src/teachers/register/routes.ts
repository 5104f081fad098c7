import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [{ path: '/academic/guru', screen: () => import('./GuruPage') }]
