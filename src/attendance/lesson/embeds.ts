import { lazy } from 'react'

/** One lesson, with what can be done in its state. */
export const UniversalKbmCard = lazy(() => import('./UniversalKbmCard'))

/** A class at a glance: who is there, who is not, who has yet to be counted. */
export const ClassRoll = lazy(() => import('./ClassRoll'))

/** Asks why a student is away. */
export const CatatanAbsensiModal = lazy(async () => ({
  default: (await import('./CatatanAbsensiModal')).CatatanAbsensiModal,
}))

/** A lesson's journal. */
export const JurnalKbmModal = lazy(() => import('./JurnalKbmModal'))

/** Scans students into an open lesson. */
export const SesiScanningModal = lazy(() => import('./SesiScanningModal'))

/** A teacher's desk during one lesson. */
export const TeacherKbmLiveWorkspaceModal = lazy(() => import('./TeacherKbmLiveWorkspaceModal'))

/** Whichever dialog a lesson's button has asked for: see `useLessonDialog` in `state.ts`. */
export const LessonDialog = lazy(() => import('./LessonDialog'))

/** A lesson's teacher and students, to be marked or only read. */
export const SesiAttendanceList = lazy(() => import('./SesiAttendanceList'))
