import { lazy } from 'react'

/** Which fiscal year a screen looks at, and whether it is closed. */
export const CoopFiscalYearSelector = lazy(() => import('./CoopFiscalYearSelector'))

/** The section "shu". With `own` it shows the user's own share alone, also to an officer; within a desk it takes `hideLayout`. */
export const SHU = lazy(() => import('./SHU'))

export const ShuDistributionSetting = lazy(() => import('./ShuDistributionSetting'))

export const ShuPeriodsSettingTable = lazy(() => import('./ShuPeriodsSettingTable'))
