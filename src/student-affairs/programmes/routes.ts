/*
 * Ties the two programme paths to screens that are imported on demand, each with its own readers.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsCadets, readsDhuha } from '@/student-affairs/readers'

export const routes: ScreenRoute[] = [
  { path: '/kesiswaan/program-dhuha', screen: () => import('./PembiasaanDhuhaPage'), readers: readsDhuha },
  { path: '/kesiswaan/program-ketarunaan', screen: () => import('./ProgramKetarunaanPage'), readers: readsCadets },
]
