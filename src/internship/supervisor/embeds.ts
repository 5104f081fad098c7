/*
 * Puts the supervisor dashboard behind a lazy import, deferring its code until it is rendered.
 */
import { lazy } from 'react'

export const PembimbingPklDashboard = lazy(() => import('./PembimbingPklDashboard'))
