import { lazy } from 'react'

/** One student's month at the gate, in activities and in lessons. */
export const TrackingSiswaView = lazy(() => import('./TrackingSiswaView'))
export const TrackingSiswaContent = TrackingSiswaView
export const TrackingSiswaModal = lazy(() => import('./TrackingSiswaModal'))
// These two only show what they are given, and need no session.
export const MapelMultiChannelMatrixTable = lazy(() => import('./MapelMultiChannelMatrixTable'))
export const MonthlyAnomalyFeed = lazy(() => import('./MonthlyAnomalyFeed'))
