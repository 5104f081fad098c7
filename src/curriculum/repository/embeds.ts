import { lazy } from 'react'

/** A teacher's own teaching documents. */
export const PerangkatAjarView = lazy(() => import('./PerangkatAjarView'))
