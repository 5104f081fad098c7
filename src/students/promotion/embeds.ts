import { lazy } from 'react'

export const AcademicTransitionPage = lazy(() => import('./AcademicTransitionPage'))
export const AcademicPlenoPage = lazy(() => import('./plenary/AcademicPlenoPage'))
