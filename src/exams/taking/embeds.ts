import { lazy } from 'react'

/** Calls a student to the exams that are open for them now. */
export const SiswaExamDispatchModal = lazy(() => import('./SiswaExamDispatchModal'))
