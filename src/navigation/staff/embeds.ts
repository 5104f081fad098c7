import { lazy } from 'react'

/** The card that calls a teacher to a lesson. */
export const LessonReminder = lazy(() => import('./LessonReminder'))
