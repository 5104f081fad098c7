/*
 * Registers the timetable screen, loaded on demand, for the readers that `readsTimetable` admits.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsTimetable } from '@/schedule/readers'

export const routes: ScreenRoute[] = [
  { path: '/kurikulum/jadwal', screen: () => import('./JadwalPelajaranView'), readers: readsTimetable },
]
