import { lazy } from 'react'

/** Assesses the student projects that a teacher leads. */
export const P5Page = lazy(() => import('./P5Assessment'))
