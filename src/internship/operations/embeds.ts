import { lazy } from 'react'

/** The desk of a teacher who looks after interns. */
export const PembimbingPklDashboard = lazy(() => import('@/internship/operations/desk/PembimbingPklDashboard'))

/** The placement list. */
export const PenempatanPklPage = lazy(() => import('@/internship/operations/placements/PenempatanPklPage'))

/** An intern's own day, or the interns' attendance for staff; the view has no page around it. */
export const AbsensiPklSection = lazy(() => import('@/internship/operations/attendance/AbsensiPklSection'))
export const AbsensiPklView = lazy(() => import('@/internship/operations/attendance/AbsensiPklView'))

/** How far each intern has come. */
export const MonitoringPklSection = lazy(() => import('@/internship/operations/attendance/MonitoringPklSection'))

/** Supervision visits, by partner. */
export const KunjunganPklView = lazy(() => import('@/internship/operations/visits/KunjunganPklView'))
