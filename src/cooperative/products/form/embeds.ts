/*
 * Loads the product form on its first render, under the caller's Suspense boundary.
 */
import { lazy } from 'react'

export const ProductFormModal = lazy(() => import('./ProductFormModal'))
