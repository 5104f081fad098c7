import { lazy } from 'react'

/** In the top bar: opens the window, and counts what is unread. */
export const ChatButton = lazy(() => import('./ChatButton'))

/** How many chats are unread, for the corner of a button. */
export const UnreadChats = lazy(() => import('./UnreadChats'))

/** The small chat window over every screen. It also hears new messages and calls, so it stands once, in the frame. */
export const FloatingMessenger = lazy(() => import('./FloatingMessenger'))
