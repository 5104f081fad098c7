/*
 * Ties the question bank page, loaded on demand, to its path.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsExams } from '@/exams/readers'

export const routes: ScreenRoute[] = [
  { path: '/cbt/bank-soal', screen: () => import('./CbtBankSoalPage'), readers: readsExams },
]
