import { lazy } from 'react'

/** How far today's attendance has been recorded. */
export const PetugasDashboard = lazy(() => import('./PetugasDashboard'))
