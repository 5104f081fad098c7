/*
 * Offers three asset screens as lazy components, each fetched on its first render.
 */
import { lazy } from 'react'

export const AssetForm = lazy(() => import('./AssetForm'))
export const SarprasInventarisTab = lazy(() => import('./SarprasInventarisTab'))
export const SarprasInventoryPage = lazy(() => import('./SarprasInventoryPage'))
