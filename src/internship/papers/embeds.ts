import { lazy } from 'react'

/** The pages of internship certificates and report cards, drawn on an open PDF. */
export const loadPklPages = () => import('./PklPages')

/** Shows one placement's certificate before it is printed. */
export const SertifikatPklPrintModal = lazy(() => import('./SertifikatPklPrintModal'))
