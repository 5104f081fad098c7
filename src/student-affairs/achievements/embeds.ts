import { lazy } from 'react'

/** Students' achievements; with `hideLayout`, as a section of a desk. */
export const PrestasiView = lazy(() => import('./PrestasiView'))

/** The same, as a dialog that fills the screen. */
export const PrestasiModal = lazy(() => import('./PrestasiModal'))
