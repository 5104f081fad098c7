import { lazy } from 'react'

/** How this page reaches the school's server, how fast, and through which of its nodes. */
export const NetworkStatusPanel = lazy(() => import('./NetworkStatusPanel'))

/** Who else of the school is connected now. */
export const TopbarUserMenu = lazy(() => import('./TopbarUserMenu'))

/** How much is new for the user, with the news themselves behind it. */
export const NotificationBell = lazy(() => import('./NotificationBell'))

/** Whose session this really is, and the way back to one's own. */
export const ImpersonationBanner = lazy(() => import('./ImpersonationBanner'))

/** A module's main steps and tips. */
export const InstructionPanel = lazy(() => import('./InstructionPanel'))

/** A button that opens a module's standard procedure. */
export const ModuleSopTrigger = lazy(() => import('./ModuleSopTrigger'))
