import { lazy } from 'react'

/** Records one violation, for one student or for many. */
export const CatatPelanggaranModal = lazy(() => import('./CatatPelanggaranModal'))

/** Confirms the coaching of many late students at once. */
export const TindakMasalPelanggaranModal = lazy(() => import('./TindakMasalPelanggaranModal'))
