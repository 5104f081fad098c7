import { lazy } from 'react'

/** Where internships are graded. */
export const NilaiPklView = lazy(() => import('./NilaiPklView'))
