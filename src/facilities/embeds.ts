// The sections offer only what their user may do, and can stand in any desk.
import { lazy } from 'react'

export const SarprasDashboard = lazy(() => import('@/facilities/desk/SarprasDashboard'))
export const ToolmanDashboard = lazy(() => import('@/facilities/desk/ToolmanDashboard'))
export const SarprasInventarisTab = lazy(() => import('@/facilities/assets/SarprasInventarisTab'))
export const SarprasPeminjamanTab = lazy(() => import('@/facilities/loans/SarprasPeminjamanTab'))
export const SarprasPerbaikanTab = lazy(() => import('@/facilities/repairs/SarprasPerbaikanTab'))
export const SarprasDenahTab = lazy(() => import('@/facilities/plan/SarprasDenahTab'))
/** The campus plan in a dialog, with one exam room marked. */
export const CbtDenahModal = lazy(() => import('@/facilities/plan/CbtDenahModal'))
/** Shows the plans that it is given and asks the server nothing: for open pages. Clean them with `cleanPlan`. */
export const DenahViewer = lazy(() => import('@/facilities/plan/DenahViewer'))
