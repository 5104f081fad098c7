import { lazy } from 'react'

/** Visits to a teacher's lessons, with self-assessment and minutes. */
export const SupervisiAkademikView = lazy(() => import('./SupervisiAkademikView'))
