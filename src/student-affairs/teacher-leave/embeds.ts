import { lazy } from 'react'

/** A teacher asks for leave, or for a duty elsewhere. */
export const PengajuanIzinGuruModal = lazy(() => import('./PengajuanIzinGuruModal'))
