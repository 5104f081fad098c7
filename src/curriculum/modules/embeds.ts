import { lazy } from 'react'

/** Shows a lesson's material. */
export const BahanAjarReaderModal = lazy(() => import('./BahanAjarReaderModal'))
/** Where a teacher writes a module. */
export const ModulAjarStudioModal = lazy(() => import('./ModulAjarStudioModal'))
/** One document's file or text. */
export const DocumentView = lazy(() => import('./DocumentView'))
/** A document with the meetings that were written for it, for whoever judges it. */
export const WholeDocument = lazy(() => import('./WholeDocument'))
