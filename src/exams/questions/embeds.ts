import { lazy } from 'react'

/** A bank's questions, to read or to write. */
export const CbtSoalList = lazy(() => import('./CbtSoalList'))
