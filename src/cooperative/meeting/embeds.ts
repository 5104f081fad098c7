import { lazy } from 'react'

/** The section "rat". With `own` it shows the member's view, also to an officer; within a desk it takes `hideLayout`. */
export const RatMeetingPage = lazy(() => import('./RatMeetingPage'))
