/*
 * Offers the clubs' dashboard to other modules, loaded when first rendered.
 */
import { lazy } from 'react'

export const EkskulDashboard = lazy(() => import('./EkskulDashboard'))
