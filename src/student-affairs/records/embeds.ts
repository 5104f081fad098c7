import { lazy } from 'react'

/** Confirms the coaching of many late students at once. */
export const TindakMasalPelanggaranModal = lazy(() => import('./TindakMasalPelanggaranModal'))

/** The catalogues of violations and achievements. */
export const SettingsSection = lazy(() => import('./SettingsSection'))

/** Students' achievements; with `hideLayout`, as a section of a desk. */
export const PrestasiView = lazy(() => import('./PrestasiView'))

/** The same, as a dialog that fills the screen. */
export const PrestasiModal = lazy(() => import('./PrestasiModal'))

/** The catalogue of violations alone. */
export const JenisPelanggaranPage = lazy(() => import('./JenisPelanggaranPage'))
