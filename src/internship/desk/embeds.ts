import { lazy } from 'react'

/** The industry office's desk. */
export const HubinDashboard = lazy(() => import('./HubinDashboard'))
