/*
 * Registers the catalogue screen, loaded on demand, with `readsRecords` naming its readers.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsRecords } from '@/student-affairs/readers'

export const routes: ScreenRoute[] = [
  { path: '/kesiswaan/jenis-pelanggaran', screen: () => import('./SettingsPage'), readers: readsRecords },
]
