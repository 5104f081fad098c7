/*
 * Puts the partner page at its path, loaded on demand, for `readsPartners`.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsPartners } from '@/internship/readers'

export const routes: ScreenRoute[] = [
  { path: '/hubin/mitra', screen: () => import('./MitraIndustriPage'), readers: readsPartners },
]
