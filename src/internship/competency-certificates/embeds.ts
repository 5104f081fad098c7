import { lazy } from 'react'

/** The competency exam's certificate or statement letter, for one student or a class. */
export const UkkSertifikatModal = lazy(() => import('./UkkSertifikatModal'))
