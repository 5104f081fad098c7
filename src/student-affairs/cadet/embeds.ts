import { lazy } from 'react'

/** The cadet programme's committee, as a chart or as a table. */
export const KetarunaanKepanitiaanTab = lazy(() => import('./KetarunaanKepanitiaanTab'))

export const KetarunaanPenilaianTab = lazy(() => import('./KetarunaanPenilaianTab'))
