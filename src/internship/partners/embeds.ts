import { lazy } from 'react'

export const MitraIndustriPage = lazy(() => import('./MitraIndustriPage'))

/** A partner's form. It does not save: `onSubmit` is given the record, and a refusal that it throws is shown. */
export const MitraFormModal = lazy(() => import('./MitraFormModal'))
