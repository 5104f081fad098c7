/*
 * Wraps the transition page so that rendering it loads its code.
 */
import { lazy } from 'react'

export const AcademicTransitionPage = lazy(() => import('./AcademicTransitionPage'))
