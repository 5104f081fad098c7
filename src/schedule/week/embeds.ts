import { lazy } from 'react'

/** A teacher's week, with its lesson hours. */
export const StaffWeeklyScheduleWidget = lazy(() => import('./StaffWeeklyScheduleWidget'))
