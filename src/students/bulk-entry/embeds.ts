import { lazy } from 'react'

/** Brings all WhatsApp numbers to one form. */
export const WaNormalizationModal = lazy(() => import('./WaNormalizationModal'))
/** Gives many people their cards, one tap each. */
export const RfidPairingModal = lazy(() => import('./RfidPairingModal'))
/** Takes the formal photos of many people. */
export const PhotoStudioModal = lazy(() => import('./PhotoStudioModal'))
