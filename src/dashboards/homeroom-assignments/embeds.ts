import { lazy } from 'react'

/** The homeroom teachers of a school year, and their decrees. */
export const WaliKelasView = lazy(() => import('./WaliKelasView'))
