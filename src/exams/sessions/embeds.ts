import { lazy } from 'react'

/** A teacher's exam sessions, or with `isSchoolWide` everybody's. */
export const CbtJadwalView = lazy(() => import('./CbtJadwalView'))

/** Where and when the signed-in teacher is to watch over an exam. */
export const MyProctorDuties = lazy(() => import('./MyProctorDuties'))

/** Calls them to a duty that has begun. */
export const MyProctorCall = lazy(() => import('./MyProctorCall'))
