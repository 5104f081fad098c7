import { lazy } from 'react'

/** The staff workspace's tab of its own user. */
export const StaffProfilGuruTab = lazy(() => import('./StaffProfilGuruTab'))
