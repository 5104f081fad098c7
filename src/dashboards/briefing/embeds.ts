import { lazy } from 'react'

/** The principal's summary of the day, and its sending by WhatsApp. */
export const DailyExecutiveBriefingModal = lazy(() => import('./DailyExecutiveBriefingModal'))
