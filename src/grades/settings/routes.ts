import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = ['/rapor/settings', '/rapor/pengaturan'].map((path) => ({
  path,
  screen: () => import('./RaporSettingsView'),
}))
