import { lazy } from 'react'

/** Where a year's subjects get their weekly hours. */
export const MasterStrukturPage = lazy(() => import('./MasterStrukturPage'))

/** The structure's table for paper. It sends no request, so public pages may show it. */
export const StrukturKurikulumSheet = lazy(() => import('./StrukturKurikulumSheet'))
