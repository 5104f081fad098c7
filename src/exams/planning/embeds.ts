/*
 * Loads both planning panels lazily, each fetched when first rendered.
 */
import { lazy } from 'react'

export const CbtPlotingRuangPanel = lazy(() => import('./CbtPlotingRuangPanel'))
export const ExamTimetableMatrix = lazy(() => import('./ExamTimetableMatrix'))
