import { lazy } from 'react'

export const RaporSemesterPrintModal = lazy(() => import('./RaporSemesterPrintModal'))
export const P5PrintModal = lazy(() => import('./P5PrintModal'))
export const RaporPklPrintModal = lazy(() => import('./RaporPklPrintModal'))

/** Reads a student's cumulative transcript and shows it in its dialog. */
export const StudentTranscript = lazy(() => import('./StudentTranscript'))
