/*
 * Serves the same lazily loaded settings screen, with the same readers, under two paths.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsReportSettings } from '@/grades/readers'

export const routes: ScreenRoute[] = ['/rapor/settings', '/rapor/pengaturan'].map((path) => ({
  path,
  screen: () => import('./RaporSettingsView'),
  readers: readsReportSettings,
}))
