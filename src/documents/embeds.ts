import { lazy } from 'react'

import type { printRegisteredLetter as print } from './letterPdf'

/** The page of a module's print centre: the choices, a preview that follows them, and the way out as PDF. */
export const CetakBerkasTemplate = lazy(async () => ({
  default: (await import('./CetakBerkasTemplate')).CetakBerkasTemplate,
}))

/** Chooses a document and says for whom it is. */
export const CetakFormGeneric = lazy(() => import('./CetakFormGeneric'))

export const CetakBerkasPage = lazy(() => import('./CetakBerkasPage'))
export const CetakBerkasKurikulumPage = lazy(() => import('./CetakBerkasKurikulumPage'))

/** A letter of the outgoing register as PDF. */
export const printRegisteredLetter: typeof print = async (letter, school) =>
  (await import('./letterPdf')).printRegisteredLetter(letter, school)

/** What a document says of the school: its record, its logos and who signs. */
export const readSchoolForPrint = async () => (await import('./school')).readSchoolForPrint()

/** Whether the records are ready from which documents are made. */
export const PrepChecklist = lazy(async () => ({ default: (await import('./PrepChecklist')).PrepChecklist }))
