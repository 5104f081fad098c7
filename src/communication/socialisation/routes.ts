/*
 * Registers the attendance page under the path that `selfAttendanceLink` builds.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/portal/sosialisasi-presensi', screen: () => import('./PublicSosialisasiPresensiPage'), open: true },
]
