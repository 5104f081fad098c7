import { lazy } from 'react'

/** The register of students in its page, also a section of the administrator's workspace. */
export const SiswaPage = lazy(() => import('./SiswaPage'))
/** The same without the page around it. */
export const SiswaView = lazy(() => import('./SiswaView'))
