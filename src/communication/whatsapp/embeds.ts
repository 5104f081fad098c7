import { lazy } from 'react'

/** The code with which a phone links its WhatsApp to the server. */
export const PairingCode = lazy(() => import('./PairingCode'))
/** Sends an announcement to the teachers of some lesson hours. */
export const KbmWaBroadcastModal = lazy(() => import('./KbmWaBroadcastModal'))
