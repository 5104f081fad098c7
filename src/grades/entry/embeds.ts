import { lazy } from 'react'

/** The grade book. With `kelasId`, `mapelId` and `guruId` it opens on one teacher's sheet. */
export const InputNilaiView = lazy(() => import('./InputNilaiView'))

/** The grade books that a teacher has to fill. */
export const TeacherBukuNilaiSubTab = lazy(() => import('./TeacherBukuNilaiSubTab'))

/** Holds pasted grades against a sheet's rows, and hands back the rows with the chosen ones applied. */
export const ExcelCompareNilaiModal = lazy(() => import('./ExcelCompareNilaiModal'))

export const NilaiEskulPage = lazy(() => import('./NilaiEskulPage'))
