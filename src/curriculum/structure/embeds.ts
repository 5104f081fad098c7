import { lazy } from 'react'

/** The curriculum structure as a public page shows it. */
export const PublicStructure = lazy(() => import('./PublicStructure'))
