import { lazy } from 'react'

/** The parents' requests for leave, of one class or `ALL`. */
export const LeaveRequests = lazy(() => import('./LeaveRequests'))
