/*
 * Registers the tracking page, loaded on demand, with readsTracking as its readers.
 */
import { readsTracking } from '@/attendance/readers'
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/attendance/tracking-siswa', screen: () => import('./TrackingSiswaPage'), readers: readsTracking },
]
