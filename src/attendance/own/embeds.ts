import { lazy } from 'react'

/** The month's standings of all teachers. */
export const TeacherAttendanceLeaderboardModal = lazy(() => import('./TeacherAttendanceLeaderboardModal'))
