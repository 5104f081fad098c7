import { lazy } from 'react'

/** The counsellors' desk. */
export const BpbkDashboard = lazy(() => import('./BpbkDashboard'))

/** All that counselling and discipline have recorded of one student. */
export const BpbkSiswaHistoryView = lazy(() => import('./BpbkSiswaHistoryView'))

/** A counselling session, perhaps about a violation: `start` fills it in beforehand. */
export const KonselingForm = lazy(() => import('./KonselingForm'))

/** That history, as a dialog. */
export const HistoryDialog = lazy(() => import('./HistoryDialog'))
