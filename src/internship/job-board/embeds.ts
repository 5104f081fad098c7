import { lazy } from 'react'

/** The career centre's desk. */
export const BkkDashboard = lazy(() => import('./BkkDashboard'))
