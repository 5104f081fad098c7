import { lazy } from 'react'

// Within a desk both take `hideLayout`.
export const SalesReportPage = lazy(() => import('./SalesReportPage'))

export const LaporanInventori = lazy(() => import('./LaporanInventori'))
