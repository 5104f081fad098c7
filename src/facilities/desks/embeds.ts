/*
 * Both dashboards as lazy components: their code is fetched at first render, so a Suspense
 * boundary must stand above them.
 */
import { lazy } from 'react'

export const SarprasDashboard = lazy(() => import('./SarprasDashboard'))
export const ToolmanDashboard = lazy(() => import('./ToolmanDashboard'))
