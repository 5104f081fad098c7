import { lazy } from 'react'

export const MapelForm = lazy(() => import('./MapelForm'))
export const MapelImport = lazy(() => import('./MapelImport'))
export const MapelPresetWizard = lazy(() => import('./MapelPresetWizard'))
export const MapelPresetModal = lazy(() => import('./MapelPresetModal'))
/** The school's subjects; also a section of the administrator's workspace. */
export const MapelPage = lazy(() => import('./MapelPage'))
