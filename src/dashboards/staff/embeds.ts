import { lazy } from 'react'

/** The card that calls a teacher to a lesson. */
export const LessonReminder = lazy(() => import('./LessonReminder'))

/** Where all of the school's staff work: one tab for each of somebody's desks. */
export const UnifiedStaffDashboard = lazy(() => import('./UnifiedStaffDashboard'))
