/*
 * Opens the officer list under the same reading right its page checks.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsOfficers } from '@/dashboards/readers'

export const routes: ScreenRoute[] = [
  { path: '/attendance/petugas', screen: () => import('./PetugasList'), readers: readsOfficers },
]
