import { lazy } from 'react'

/** The tunnel page without its frame, as a tab of the settings. */
export const Tunnels = lazy(() => import('./Tunnels'))
