/*
 * Offers the catalogue page as a lazy component, fetched on first render.
 */
import { lazy } from 'react'

export const SarprasCatalogPage = lazy(() => import('./SarprasCatalogPage'))
