import { lazy } from 'react'

/** What a member has in the cooperative, and does there. It is a desk, and brings its own frame. */
export const UniversalCoopMemberView = lazy(() => import('./UniversalCoopMemberView'))

/** The section "pengumuman". With `own` it offers no writing, also to an officer; within a desk it takes `hideLayout`. */
export const Announcements = lazy(() => import('./Announcements'))

/** The section "tiket". With `own` it shows the user's own alone; within a desk it takes `hideLayout`. */
export const Tickets = lazy(() => import('./Tickets'))
