import { lazy } from 'react'

/** The counsellors' desk. */
export const BpbkDashboard = lazy(() => import('./BpbkDashboard'))

/** What waits for the counsellors, in figures. */
export const CounsellingFigures = lazy(() => import('./CounsellingFigures'))

/** That history, as a dialog. */
export const HistoryDialog = lazy(() => import('./HistoryDialog'))
