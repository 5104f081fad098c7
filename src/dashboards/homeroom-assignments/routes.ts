/*
 * Registers the homeroom page, loaded lazily, with its permitted readers.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsHomerooms } from '@/dashboards/readers'

export const routes: ScreenRoute[] = [
  { path: '/kurikulum/wali-kelas', screen: () => import('./WaliKelasView'), readers: readsHomerooms },
]
