import { lazy } from 'react'

/** The register of violations; with `hideLayout`, as a section of a desk. */
export const PelanggaranPage = lazy(() => import('./PelanggaranPage'))

/** Records one violation, for one student or for many. */
export const CatatPelanggaranModal = lazy(() => import('./CatatPelanggaranModal'))

/** Confirms the coaching of many late students at once. */
export const TindakMasalPelanggaranModal = lazy(() => import('./TindakMasalPelanggaranModal'))
