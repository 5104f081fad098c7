import { lazy } from 'react'

/** A student's own pages. */
export const SiswaDashboard = lazy(() => import('./SiswaDashboard'))
