import { lazy } from 'react'

/** A student's whole record; with `canEdit={false}` only to be read. */
export const SiswaDetailView = lazy(() => import('./SiswaDetailView'))
/** Adds a student, or lets a record be corrected step by step. */
export const SiswaOnboardingModal = lazy(() => import('./SiswaOnboardingModal'))
/** A student's scanned papers. */
export const SiswaDocsPanel = lazy(() => import('./SiswaDocsPanel'))
export const BiodataPrintModal = lazy(() => import('./BiodataPrintModal'))
