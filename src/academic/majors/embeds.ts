import { lazy } from 'react'

export const JurusanForm = lazy(() => import('./JurusanForm'))
export const JurusanWizardForm = lazy(() => import('./JurusanWizardForm'))
export const JurusanImport = lazy(() => import('./JurusanImport'))
export const ProgramKeahlianForm = lazy(() => import('./ProgramKeahlianForm'))
/** The school's majors and programmes; also a section of the administrator's workspace. */
export const JurusanPage = lazy(() => import('./JurusanPage'))
