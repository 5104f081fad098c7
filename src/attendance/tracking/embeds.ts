import { lazy } from 'react'

/** One student's month at the gate, in activities and in lessons. */
export const TrackingSiswaView = lazy(() => import('./TrackingSiswaView'))
export const TrackingSiswaContent = TrackingSiswaView
export const TrackingSiswaModal = lazy(() => import('./TrackingSiswaModal'))
