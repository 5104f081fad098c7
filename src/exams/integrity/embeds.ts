import { lazy } from 'react'

/** A session's minutes. */
export const CbtBeritaAcaraModal = lazy(() => import('./CbtBeritaAcaraModal'))

/** A session's attendance list. */
export const CbtDaftarHadirModal = lazy(() => import('./CbtDaftarHadirModal'))

/** How one student worked. */
export const CbtForensicEvidenceModal = lazy(() => import('./CbtForensicEvidenceModal'))
