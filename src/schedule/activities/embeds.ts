import { lazy } from 'react'

/** The week of activities besides lessons, for a desk's section. */
export const JadwalKegiatanView = lazy(() => import('./JadwalKegiatanView'))

/** Checks an activity and hands its records to `onSave`; `useSaveActivity` stores them. */
export const JadwalKegiatanFormModal = lazy(() => import('./JadwalKegiatanFormModal'))

/** The hours in which a teacher is given no lessons. */
export const GuruTimeOffModal = lazy(() => import('./GuruTimeOffModal'))
