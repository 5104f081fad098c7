import { lazy } from 'react'

/** The timetable with its builder, import and prints. Inside a desk it takes `hideLayout`. */
export const JadwalPelajaranView = lazy(() => import('./JadwalPelajaranView'))

/** Hands lessons to substitutes. */
export const JadwalDelegasiView = lazy(() => import('./JadwalDelegasiView'))
