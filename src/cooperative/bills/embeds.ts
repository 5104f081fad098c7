/*
 * Loads the bill screen on first render, below a `Suspense`.
 */
import { lazy } from 'react'

export const PPOB = lazy(() => import('./PPOB'))
