import { lazy } from 'react'

/** The teachers who accompanied the Dhuha prayer on one day, to be printed. */
export const DhuhaLaporanTimTab = lazy(async () => ({
  default: (await import('./CompanionReport')).DhuhaLaporanTimTab,
}))

export const DhuhaDashboard = lazy(() => import('./DhuhaDashboard'))
export const KetarunaanDashboard = lazy(() => import('./KetarunaanDashboard'))
