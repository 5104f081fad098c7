import { lazy } from 'react'

/** The talk with the platform's support about one ticket, as the floating messenger shows it. */
export const SupportConversation = lazy(() => import('./SupportConversation'))
