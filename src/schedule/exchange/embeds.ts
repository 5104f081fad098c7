import { lazy } from 'react'

/** Brings in a timetable from an XML export. */
export const AscImportWizardModal = lazy(() => import('./AscImportWizardModal'))

/** The week of a class or a teacher on paper. */
export const RosterKbmPrintModal = lazy(() => import('./RosterKbmPrintModal'))

/** The bell times on paper: of one shift, or of all that are in use. */
export const DistribusiJamPelajaranPrintModal = lazy(() => import('./DistribusiJamPelajaranPrintModal'))
