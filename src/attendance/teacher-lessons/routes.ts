/*
 * Serves the lesson history under two paths, with one lazily loaded screen and reader rule.
 */
import { readsLessonHistory } from '@/attendance/readers'
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = ['/attendance/riwayat-ajar', '/kurikulum/jurnal'].map((path) => ({
  path,
  screen: () => import('./RiwayatAjarPage'),
  readers: readsLessonHistory,
}))
