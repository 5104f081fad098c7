import { lazy } from 'react'

/** Holds a pasted class list against the school's own students. */
export const CekExcelKelasModal = lazy(() => import('./CekExcelKelasModal'))
