import { lazy } from 'react'

/** The curriculum office's desk. */
export const KurikulumDashboard = lazy(() => import('./KurikulumDashboard'))
