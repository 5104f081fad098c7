import { lazy } from 'react'

/** All of a school's settings. */
export const SettingsPage = lazy(() => import('./SettingsPage'))

/** The school's profile, letterhead, logos and theme. */
export const TenantSettingsView = lazy(() => import('./TenantSettingsView'))

/** The school's rules of attendance. */
export const TenantAttendanceForm = lazy(() => import('./TenantAttendanceForm'))
