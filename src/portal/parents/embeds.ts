import { lazy } from 'react'

/** What parents see of their child. It works on the parents' own session, not on the signed-in user's. */
export const ParentDashboard = lazy(() => import('./ParentDashboard'))
