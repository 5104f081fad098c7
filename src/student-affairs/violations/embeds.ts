import { lazy } from 'react'

/** The student office's desk. */
export const KesiswaanDashboard = lazy(() => import('./KesiswaanDashboard'))

/** The register of violations; with `hideLayout`, as a section of a desk. */
export const PelanggaranPage = lazy(() => import('./PelanggaranPage'))

/** Records one violation, for one student or for many. */
export const CatatPelanggaranModal = lazy(() => import('./CatatPelanggaranModal'))

/** Who needs guidance and who has achieved most, from the caller's lists. */
export const CareSpotlightSection = lazy(() => import('./CareSpotlightSection'))
