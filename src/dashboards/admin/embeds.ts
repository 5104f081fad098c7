import { lazy } from 'react'

/** The administrator's console. */
export const AdminDashboard = lazy(() => import('./AdminDashboard'))
