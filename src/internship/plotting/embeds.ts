/*
 * Loads the import wizard's code when it is first rendered.
 */
import { lazy } from 'react'

export const ImportPlottingPklWizardModal = lazy(() => import('./ImportPlottingPklWizardModal'))
