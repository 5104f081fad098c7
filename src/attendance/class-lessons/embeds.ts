import { lazy } from 'react'

/** The day's sessions of one class or of all. */
export const SessionManagerModule = lazy(() => import('./SessionManagerModule'))
