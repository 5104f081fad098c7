import { lazy } from 'react'

/** The terminal at the school gate. */
export const GateInputModule = lazy(() => import('./GateInputModule'))

/** Records somebody at the gate who has no card at hand. */
export const StaffManualInputTab = lazy(() => import('./StaffManualInputTab'))

/** The students who have not come yet. It shows what `usePendingSiswaData` gives. */
export const PendingSiswaModule = lazy(() => import('./PendingSiswaModule'))

/** The attendance block of the system's settings. */
export const AttendanceSettingsForm = lazy(() => import('./AttendanceSettingsForm'))
