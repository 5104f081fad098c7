import { lazy, type ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'
import type { InstructionData } from '@/ui/frame/pageState'

/** How this page reaches the school's server, how fast, and through which of its nodes. */
export const NetworkStatusPanel = lazy(() => import('./NetworkStatusPanel'))

/** Who else of the school is connected now. */
export const TopbarUserMenu = lazy(() => import('./TopbarUserMenu'))

/** How much is new for the user, with the news themselves behind it. */
export const NotificationBell = lazy(() => import('./NotificationBell'))

/** Whose session this really is, and the way back to one's own. Nothing takes its place. */
export const ImpersonationBanner: ComponentType = () => null

/** A module's main steps and tips. */
export const InstructionPanel: ComponentType<Partial<InstructionData>> = MissingModule
