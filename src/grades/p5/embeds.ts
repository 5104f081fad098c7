import { lazy } from 'react'

/** Assesses the student projects that a teacher leads. */
export const P5Page = lazy(() => import('./P5Assessment'))

/** Keeps the projects and their facilitators. */
export const RaporP5TeamPanel = lazy(() => import('./RaporP5TeamPanel'))
