import { lazy } from 'react'

/** Every teacher's performance. Inside a desk it takes `hideLayout`. */
export const EvaluasiKinerjaGuruView = lazy(() => import('./EvaluasiKinerjaGuruView'))
