import { lazy } from 'react'

/** With `own` it shows the user's own points and vouchers, also to an officer. Within a desk it takes `hideLayout`. */
export const Vouchers = lazy(() => import('./Vouchers'))
