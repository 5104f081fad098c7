import { lazy } from 'react'

/** The WhatsApp reminders of the duty roster. */
export const PiketNotifModal = lazy(() => import('./PiketNotifModal'))
