import { lazy } from 'react'

/** The desk of a vocational programme. */
export const KaprogDashboard = lazy(() => import('./KaprogDashboard'))
