import { lazy } from 'react'

/** Also a section of the curriculum office's workspace. */
export const GuruMapelView = lazy(() => import('./GuruMapelView'))

export const GuruMapelForm = lazy(() => import('./GuruMapelForm'))
export const GuruMapelImport = lazy(() => import('./GuruMapelImport'))
export const GuruMapelWizardForm = lazy(() => import('./GuruMapelWizardForm'))
export const UnitPengajaranConfigModal = lazy(() => import('./UnitPengajaranConfigModal'))
export const GuruMapelSkPrintModal = lazy(() => import('./GuruMapelSkPrintModal'))
