/*
 * Lazy forms of the three preset dialogs: importing them from here fetches no form until one is
 * drawn.
 */
import { lazy } from 'react'

export const ProgramPresetModal = lazy(() =>
  import('./JurusanPresetModals').then((file) => ({ default: file.ProgramPresetModal })),
)
export const PresetJurusanModal = lazy(() =>
  import('./JurusanPresetModals').then((file) => ({ default: file.PresetJurusanModal })),
)
export const TopikPresetModal = lazy(() => import('./TopikPresetModal'))
