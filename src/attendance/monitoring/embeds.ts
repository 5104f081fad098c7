import { lazy } from 'react'

/** All lessons of a day, and where their teachers stand. */
export const MonitoringKbmWidget = lazy(() => import('./MonitoringKbmWidget'))

/** Each teacher's lesson hours in a semester: planned, held and left. */
export const RekapKBMView = lazy(() => import('./RekapKBMView'))

/** Prints the day's lessons and their official report. */
export const RekapSesiKbmPrintModal = lazy(() => import('./RekapSesiKbmPrintModal'))

/** The trend of teachers' and students' presence, and today's statuses. */
export const SchoolAttendanceAnalytics = lazy(() => import('./SchoolAttendanceAnalytics'))

/** A line for each status, over a run of days. */
export const AttendanceChart = lazy(() => import('./AttendanceChart'))

/** Where a teacher is now. */
export const TeacherLocatorModal = lazy(() => import('./TeacherLocatorModal'))
