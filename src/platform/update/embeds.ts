import { lazy } from 'react'

/** The update page without its frame, as a tab of the settings. */
export const SystemUpdate = lazy(() => import('./SystemUpdate'))
