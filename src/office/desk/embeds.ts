import { lazy } from 'react'

/** The administration office's desk. */
export const TataUsahaDashboard = lazy(() => import('./TataUsahaDashboard'))
