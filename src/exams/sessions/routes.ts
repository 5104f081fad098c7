/*
 * Registers the exam timetable page, loaded on demand, with `readsExams` as its readers.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsExams } from '@/exams/readers'

export const routes: ScreenRoute[] = [
  { path: '/cbt/jadwal', screen: () => import('./CbtJadwalPage'), readers: readsExams },
]
