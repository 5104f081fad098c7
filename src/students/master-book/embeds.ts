/*
 * Offers the register view for embedding, with its code loaded on first render.
 */
import { lazy } from 'react'

export const BukuIndukView = lazy(() => import('./BukuIndukView'))
