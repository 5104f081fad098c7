/*
 * Registers the chart's screen, whose module loads through a dynamic import.
 */
import { readsPosts } from '@/academic/readers'
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/academic/struktur-organisasi', screen: () => import('./StrukturOrganisasiPage'), readers: readsPosts },
]
