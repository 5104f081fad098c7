import { lazy } from 'react'

/** Sends an announcement to the teachers of some lesson hours. */
export const KbmWaBroadcastModal = lazy(() => import('./KbmWaBroadcastModal'))
/** The gateway's settings, for the administrator's console. */
export const WhatsappSettingsView = lazy(() => import('./WhatsappSettingsView'))
/** What the school's chatbot has talked about, its groups, and who teaches when. */
export const WhatsAppChatLogView = lazy(() => import('./WhatsAppChatLogView'))
