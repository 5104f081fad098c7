import { lazy } from 'react'

/** Where a head of programme runs the competency exam. */
export const UkkWorkspace = lazy(() => import('./UkkView'))
