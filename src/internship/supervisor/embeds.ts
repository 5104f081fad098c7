import { lazy } from 'react'

export const PembimbingPklDashboard = lazy(() => import('./PembimbingPklDashboard'))
export const SiswaBimbinganDetailModal = lazy(() => import('./SiswaBimbinganDetailModal'))
