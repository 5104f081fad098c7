/*
 * Maps the contract page's path to a screen that is imported on demand.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/kurikulum/jadwal-kontrak', screen: () => import('./JadwalKontrakKbmPage') },
]
