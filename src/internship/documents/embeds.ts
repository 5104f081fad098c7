import { lazy } from 'react'

/** The pages of internship certificates and report cards, drawn on an open PDF. */
export const loadPklPages = () => import('./PklPages')

export const CetakBerkasHubinPage = lazy(() => import('./CetakBerkasHubinPage'))

/** Shows one placement's certificate before it is printed. */
export const SertifikatPklPrintModal = lazy(() => import('./SertifikatPklPrintModal'))

/** The examination's minutes, attendance list and score sheet. */
export const PklSidangCetakModal = lazy(() => import('./PklSidangCetakModal'))
