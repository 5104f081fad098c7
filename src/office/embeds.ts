import { createElement, lazy, Suspense, type ComponentProps } from 'react'

/** The administration office's desk. */
export const TataUsahaDashboard = lazy(() => import('@/office/desk/TataUsahaDashboard'))
/** The school's meetings, with their attendance and minutes. */
export const RapatManagementView = lazy(() => import('@/office/meetings/RapatManagementView'))
/** Enters an outgoing letter in the register, or changes one. */
export const SuratKeluarForm = lazy(() => import('@/office/letters/SuratKeluarForm'))
/** Issues a certificate of a student's status. */
export const SuratKeteranganModal = lazy(() => import('@/office/certificates/SuratKeteranganModal'))
export const DocumentCenterPage = lazy(() => import('@/office/archive/DocumentCenterPage'))
/** The sheets of letters that the register opens again. */
export const loadOfficeSheets = async () => ({
  ...(await import('@/office/certificates/SuratKeteranganPrintSheet')),
  ...(await import('@/office/graduation/BebasAdministrasiSheet')),
  ...(await import('@/office/graduation/DknSuratPengantarSheet')),
  ...(await import('@/office/graduation/BastDocumentSheet')),
})

const Trigger = lazy(() => import('./FieldDocumentTrigger'))

/** Uploads, shows and replaces one document beside the field that it proves. The form around it does not wait for it. */
export const FieldDocumentTrigger = (props: ComponentProps<typeof Trigger>) =>
  createElement(Suspense, null, createElement(Trigger, props))
