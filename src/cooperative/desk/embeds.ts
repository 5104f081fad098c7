import { lazy } from 'react'

/** The cooperative's home: the desk for its officers, the portal for everybody else. */
export const CooperativeDashboard = lazy(() => import('./CooperativeDashboard'))
