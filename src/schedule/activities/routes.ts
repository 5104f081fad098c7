/*
 * Ties one address to its screen, whose module loads when `screen` is called.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsActivities } from '@/schedule/readers'

export const routes: ScreenRoute[] = [
  { path: '/kesiswaan/jadwal-kegiatan', screen: () => import('./JadwalKegiatanPage'), readers: readsActivities },
]
