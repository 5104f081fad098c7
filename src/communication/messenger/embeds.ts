import { lazy } from 'react'

/** The small chat window over every screen. It also hears new messages and calls, so it stands once, in the frame. */
export const FloatingMessenger = lazy(() => import('./FloatingMessenger'))
