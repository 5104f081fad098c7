import { lazy } from 'react'

/** The student office's desk. */
export const KesiswaanDashboard = lazy(() => import('./KesiswaanDashboard'))

/** Who needs guidance and who has achieved most, from the caller's lists. */
export const CareSpotlightSection = lazy(() => import('./CareSpotlightSection'))
