import { lazy } from 'react'

/** The school's lesson hours. Also a section of the curriculum desk. */
export const JamKBMView = lazy(() => import('./JamKBMView'))
