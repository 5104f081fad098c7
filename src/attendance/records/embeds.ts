import { lazy, type ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

/** Who was present in a teacher's subjects, and who may sit the exams. */
export const StaffRekapMapelTab: ComponentType = MissingModule

/** The month's standings of all teachers. */
export const TeacherAttendanceLeaderboardModal = lazy(() => import('./TeacherAttendanceLeaderboardModal'))
