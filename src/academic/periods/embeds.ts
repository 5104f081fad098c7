import { lazy } from 'react'

export const TahunPelajaranForm = lazy(() => import('./TahunPelajaranForm'))
/** Also a section of the administrator's workspace. */
export const TahunPelajaranPage = lazy(() => import('./TahunPelajaranPage'))

/** Also a section of the administrator's workspace. */
export const SemesterPage = lazy(() => import('./SemesterPage'))
