import { lazy } from 'react'

/** Makes or changes a session. */
export const CbtJadwalFormModal = lazy(() => import('./CbtJadwalFormModal'))

/** One remedial for all classes of a bank. */
export const CbtMultiClassRemedialModal = lazy(() => import('./CbtMultiClassRemedialModal'))

/** A teacher's exam sessions, or with `isSchoolWide` everybody's. */
export const CbtJadwalView = lazy(() => import('./CbtJadwalView'))

/** The desk at which one session is run. */
export const CbtProctorMonitoringView = lazy(() => import('./CbtProctorMonitoringView'))

/** Where and when the signed-in teacher is to watch over an exam. */
export const MyProctorDuties = lazy(() => import('./MyProctorDuties'))

/** Calls them to a duty that has begun. */
export const MyProctorCall = lazy(() => import('./MyProctorCall'))
