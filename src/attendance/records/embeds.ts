import { lazy, type ComponentType } from 'react'

import type { SchoolProfile } from '@/academic/rules'
import { MissingModule } from '@/ui/frame/MissingModule'

import type { CardConfig } from './rules'

type Face = {
  /** Whose card it is, as the server sent the record. */
  student: object
  config: Partial<CardConfig>
  sekolah?: SchoolProfile | null
}

/** The front of an ID card, at its size on paper. */
export const PrintableCard: ComponentType<Face> = MissingModule
export const CardBackPreview: ComponentType<Omit<Face, 'student'>> = MissingModule

/** Who was present in a teacher's subjects, and who may sit the exams. */
export const StaffRekapMapelTab: ComponentType = MissingModule

/** The month's standings of all teachers. */
export const TeacherAttendanceLeaderboardModal = lazy(() => import('./TeacherAttendanceLeaderboardModal'))
