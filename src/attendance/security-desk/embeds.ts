import { lazy } from 'react'

/** The desk of the gate's officers. */
export const SatpamDashboard = lazy(() => import('./SatpamDashboard'))

/** Records a visitor, or somebody who passes the gate without a card. */
export const GuestAccessModal = lazy(() => import('./GuestAccessModal'))
