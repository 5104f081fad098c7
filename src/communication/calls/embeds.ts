import { lazy } from 'react'

/** Lets the user be called, and shows every call. It stands once, in the frame. */
export const CallHost = lazy(() => import('./CallHost'))
