import { lazy } from 'react'

/** Fills in a class's past attendance from a workbook. */
export const HistoricalBackfillModal = lazy(() => import('./HistoricalBackfillModal'))
/** Attendance that was kept elsewhere, or never recorded, on its way into the records. */
export const AttendanceStagingView = lazy(() => import('./AttendanceStagingView'))
export const AttendanceStagingModal = lazy(() => import('./AttendanceStagingModal'))
