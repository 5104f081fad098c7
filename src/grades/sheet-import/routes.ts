/*
 * Registers the staging screen under one path and loads its page through a dynamic import.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsStagedSheets } from '@/grades/readers'

export const routes: ScreenRoute[] = [
  { path: '/rapor/staging', screen: () => import('./RaporStagingPage'), readers: readsStagedSheets },
]
