/*
 * Registers the achievements page, loaded on demand, with `readsRecords` as its readers.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsRecords } from '@/student-affairs/readers'

export const routes: ScreenRoute[] = [
  { path: '/kesiswaan/prestasi', screen: () => import('./PrestasiView'), readers: readsRecords },
]
