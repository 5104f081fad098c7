import { lazy } from 'react'

export const AcademicTransitionPage = lazy(() => import('./AcademicTransitionPage'))
export { AcademicPlenoPage } from '@/students/promotion/plenary/embeds'
