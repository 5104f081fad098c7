import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [{ path: '/kesiswaan/jenis-pelanggaran', screen: () => import('./SettingsPage') }]
