import { lazy } from 'react'

/** A teacher's lessons with their journals, modules, substitute duties and a test alarm. */
export const StaffKbmAbsenTab = lazy(() => import('./StaffKbmAbsenTab'))
