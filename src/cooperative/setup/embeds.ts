import { lazy } from 'react'

/** Keeps what was typed for as long as it stays mounted, also while it is closed. */
export const CoopSetupWizardModal = lazy(() => import('./CoopSetupWizardModal'))

/** Tells those who keep the books how far the set-up has come, until it is complete. */
export const CoopSetupBanner = lazy(() => import('./CoopSetupBanner'))
