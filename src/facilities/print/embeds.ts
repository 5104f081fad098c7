/*
 * Loads the print page only when it is first rendered, under a `Suspense` boundary.
 */
import { lazy } from 'react'

export const CetakBerkasSarprasPage = lazy(() => import('./CetakBerkasSarprasPage'))
