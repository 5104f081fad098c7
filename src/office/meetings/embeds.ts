import { lazy } from 'react'

/** The school's meetings, with their attendance and minutes. */
export const RapatManagementView = lazy(() => import('./RapatManagementView'))
