/*
 * Defers loading the region form until something first renders it.
 */
import { lazy } from 'react'

export const WilayahForm = lazy(() => import('./WilayahForm'))
