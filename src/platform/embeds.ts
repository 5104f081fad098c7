import { lazy } from 'react'

/** All of a school's settings. */
export const SettingsPage = lazy(() => import('@/platform/settings/SettingsPage'))
/** The school's profile, letterhead, logos and theme. */
export const TenantSettingsView = lazy(() => import('@/platform/settings/TenantSettingsView'))
/** The school's rules of attendance. */
export const TenantAttendanceForm = lazy(() => import('@/platform/settings/TenantAttendanceForm'))
/** The talk with the platform's support about one ticket, as the floating messenger shows it. */
export const SupportConversation = lazy(() => import('@/platform/support/SupportConversation'))
