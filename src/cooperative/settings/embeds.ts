import { lazy } from 'react'

/** The section "pengaturan". Within a desk it takes `hideLayout`. */
export const Settings = lazy(() => import('./Settings'))

/** The section "delegasi". */
export const ChairmanDelegationSetting = lazy(() => import('./ChairmanDelegationSetting'))
