import { lazy } from 'react'

/** Where internships are graded. */
export const NilaiPklView = lazy(() => import('./NilaiPklView'))

/** The same, on a supervisor's desk. */
export const PklPenilaianTab = lazy(() => import('./PklPenilaianTab'))

export const PklSanggahModal = lazy(() => import('./PklSanggahModal'))
