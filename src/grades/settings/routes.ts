import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [{ path: '/rapor/pengaturan', screen: () => import('./RaporSettingsView') }]
