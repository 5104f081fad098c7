/*
 * Offers the document page as a component loaded on first render.
 */
import { lazy } from 'react'

export const DocumentCenterPage = lazy(() => import('./DocumentCenterPage'))
