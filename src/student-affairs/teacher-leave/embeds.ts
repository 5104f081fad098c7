import { lazy } from 'react'

/** A teacher asks for leave, or for a duty elsewhere. */
export const PengajuanIzinGuruModal = lazy(() => import('./PengajuanIzinGuruModal'))

/** Today's lessons that should have begun. */
export const SessionMonitor = lazy(() => import('./SessionMonitor'))

/** Teachers' requests for leave, to be decided. */
export const TeacherLeavePanel = lazy(() => import('./TeacherLeavePanel'))
