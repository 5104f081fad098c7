/*
 * Wraps the plenary page so that rendering it loads its code.
 */
import { lazy } from 'react'

export const AcademicPlenoPage = lazy(() => import('./AcademicPlenoPage'))
