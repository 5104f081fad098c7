import { lazy } from 'react'

/** The desk of a homeroom teacher, for the one class. */
export const WaliKelasDashboard = lazy(() => import('./WaliKelasDashboard'))
