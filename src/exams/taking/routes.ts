/*
 * Registers the exam room's address, with a page that is loaded on demand.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/cbt/ruang-ujian', screen: () => import('./CbtExamRoomPage'), capability: 'cbt.exam.take', bare: true },
]
