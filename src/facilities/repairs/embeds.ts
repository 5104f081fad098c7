/*
 * Offers the repairs page and its frameless variant as lazily loaded components.
 */
import { lazy } from 'react'

export const SarprasMaintenancePage = lazy(() => import('./SarprasMaintenancePage'))
export const SarprasPerbaikanTab = lazy(() => import('./SarprasPerbaikanTab'))
