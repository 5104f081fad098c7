import { lazy } from 'react'

/** Shows a lesson's material. */
export const BahanAjarReaderModal = lazy(() => import('./BahanAjarReaderModal'))
/** Where a teacher writes a module. */
export const ModulAjarStudioModal = lazy(() => import('./ModulAjarStudioModal'))
