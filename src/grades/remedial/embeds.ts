import { lazy } from 'react'

/** The students who need another chance: a teacher's own, or with `kelasId` those of one class. */
export const TeacherRadarRemedialSubTab = lazy(() => import('./TeacherRadarRemedialSubTab'))
