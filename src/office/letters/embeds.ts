import { lazy } from 'react'

export const SuratMasukView = lazy(() => import('./SuratMasukView'))
export const SuratKeluarView = lazy(() => import('./SuratKeluarView'))
/** Enters an outgoing letter in the register, or changes one. */
export const SuratKeluarForm = lazy(() => import('./SuratKeluarForm'))
