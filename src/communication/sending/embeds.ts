import { lazy } from 'react'

/** Sends an open document as a PDF by WhatsApp. `print/preview/SendDocumentWaButton` opens it. */
export const SendDocumentWaModal = lazy(() => import('./SendDocumentWaModal'))
/** Sends a text by WhatsApp, through the school's gateway or the user's own phone. */
export const UniversalSendWaModal = lazy(() => import('./UniversalSendWaModal'))
