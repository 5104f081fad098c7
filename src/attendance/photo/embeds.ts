/*
 * Loads the photo dialog's code when it is first rendered.
 */
import { lazy } from 'react'

export const BukaSesiFotoModal = lazy(() => import('./BukaSesiFotoModal'))
