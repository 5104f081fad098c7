import { lazy } from 'react'

/** Also a section of the staff's workspace. */
export const KalenderAkademikView = lazy(() => import('./KalenderAkademikView'))
