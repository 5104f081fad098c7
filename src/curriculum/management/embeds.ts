import { lazy } from 'react'

/** Visits to a teacher's lessons, with self-assessment and minutes. */
export const SupervisiAkademikView = lazy(() => import('./supervision/SupervisiAkademikView'))

/** The curriculum office's desk. */
export const KurikulumDashboard = lazy(() => import('./office/KurikulumDashboard'))

/** The structure's table for paper. It sends no request, so public pages may show it. */
export const StrukturKurikulumSheet = lazy(() => import('./structure/StrukturKurikulumSheet'))
export const loadStrukturKurikulumPdf = () => import('./structure/structurePdf')
