import { lazy } from 'react'

/** Also a section of the student affairs desk. */
export const JadwalPembinaUpacaraPage = lazy(() => import('./JadwalPembinaUpacaraPage'))

/** Also a section of the curriculum desk. */
export const JadwalPiketGuruView = lazy(() => import('./JadwalPiketGuruView'))
