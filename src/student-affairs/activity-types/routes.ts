/*
 * Ties the activity type page to its path and imports it on demand.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/academic/jenis-kegiatan', screen: () => import('./JenisKegiatanMasterPage') },
]
