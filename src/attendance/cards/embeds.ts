import { lazy } from 'react'

/** The front of an ID card, at its size on paper. */
export const PrintableCard = lazy(() => import('./PrintableCard'))

/** Its back, as large as the designer shows cards. */
export const CardBackPreview = lazy(() => import('./CardBackPreview'))
