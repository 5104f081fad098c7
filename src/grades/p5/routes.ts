/*
 * Puts the P5 screen at `/rapor/p5`, imported on demand, with `readsGradeBook` as its readers.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsGradeBook } from '@/grades/readers'

export const routes: ScreenRoute[] = [{ path: '/rapor/p5', screen: () => import('./P5Page'), readers: readsGradeBook }]
