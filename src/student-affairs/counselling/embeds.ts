import { lazy } from 'react'

/** The counsellors' desk. */
export const BpbkDashboard = lazy(() => import('./BpbkDashboard'))

/** That history, as a dialog. */
export const HistoryDialog = lazy(() => import('./HistoryDialog'))
