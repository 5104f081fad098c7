import { lazy } from 'react'

export const MutasiKeluarModal = lazy(() => import('./MutasiKeluarModal'))
export const MutasiSiswaView = lazy(() => import('./MutasiSiswaView'))

/** The sheets of both transfer letters. */
export const loadTransferLetters = () => import('./letters')
