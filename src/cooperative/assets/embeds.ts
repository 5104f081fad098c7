import { lazy } from 'react'

/** The section "aset". Within a desk it takes `hideLayout`. */
export const CooperativeAssetsPage = lazy(() => import('./CooperativeAssetsPage'))
