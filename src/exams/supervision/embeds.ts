/*
 * Loads both supervision panels on first render; rendering them needs Suspense.
 */
import { lazy } from 'react'

export const CbtPlotingPengawasPanel = lazy(() => import('./CbtPlotingPengawasPanel'))
export const CbtLiveMonitoringPanel = lazy(() => import('./CbtLiveMonitoringPanel'))
