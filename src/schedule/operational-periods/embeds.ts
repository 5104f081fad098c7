import { lazy } from 'react'

/** The periods in which classes have no lessons. It has no frame of its own: put it into a card or a dialog. */
export const PeriodeOperasionalKbmView = lazy(() => import('./PeriodeOperasionalKbmView'))
