/*
 * Defers loading each monitoring tab until it is first rendered.
 */
import { lazy } from 'react'

export const PklMonitoringDudiTab = lazy(() => import('./PklMonitoringDudiTab'))
export const PklMonitoringSidangTab = lazy(() => import('./PklMonitoringSidangTab'))
