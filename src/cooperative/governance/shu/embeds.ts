import { lazy } from 'react'

/** Which fiscal year a screen looks at, and whether it is closed. */
export const CoopFiscalYearSelector = lazy(() => import('./CoopFiscalYearSelector'))
