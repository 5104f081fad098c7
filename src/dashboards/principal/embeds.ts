import { lazy } from 'react'

/** The principal's view of the whole school. */
export const KepalaSekolahDashboard = lazy(() => import('./KepalaSekolahDashboard'))
