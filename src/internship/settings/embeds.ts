import { lazy } from 'react'

export const HubinSettingsView = lazy(() => import('./HubinSettingsView'))

/** Shows or changes how a year's final scores are made. */
export const PklSkemaSettingsModal = lazy(() => import('./PklSkemaSettingsModal'))
