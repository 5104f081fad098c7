import { lazy } from 'react'

/** Issues a certificate of a student's status. */
export const SuratKeteranganModal = lazy(() => import('./SuratKeteranganModal'))
export const SuratKeteranganView = lazy(() => import('./SuratKeteranganView'))
