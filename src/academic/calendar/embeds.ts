import { lazy } from 'react'

/** Also a section of the staff's workspace. */
export const KalenderAkademikView = lazy(() => import('./KalenderAkademikView'))
export const EventForm = lazy(() => import('./EventForm'))
export const CalendarPrintDesk = lazy(() => import('./CalendarPrintDesk'))
export const CalendarPresetModal = lazy(() => import('./CalendarPresetModal'))
