import { lazy } from 'react'

/** The school's subjects; also a section of the administrator's workspace. */
export const MapelPage = lazy(() => import('./MapelPage'))
