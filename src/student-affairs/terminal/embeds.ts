/*
 * Loads the panel's code on first render, so a Suspense boundary is needed above it.
 */
import { lazy } from 'react'

export const UnifiedKegiatanTerminalPanel = lazy(() => import('./UnifiedKegiatanTerminalPanel'))
