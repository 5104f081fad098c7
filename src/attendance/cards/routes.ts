/*
 * Registers the card page under its path and imports it on demand.
 */
import { printsCards } from '@/attendance/readers'
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/academic/siswa-cards', screen: () => import('./StudentCardPage'), readers: printsCards },
]
