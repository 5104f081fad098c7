import { lazy } from 'react'

/** Each school year's dates and signers, the order of subjects, and the project teams. */
export const RaporSettingsView = lazy(() => import('./RaporSettingsView'))
