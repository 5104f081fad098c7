import { lazy } from 'react'

/** One lesson, with what can be done in its state. */
export const UniversalKbmCard = lazy(() => import('./UniversalKbmCard'))

/** A class at a glance: who is there, who is not, who has yet to be counted. */
export const ClassRoll = lazy(() => import('./ClassRoll'))

/** Asks why a student is away. */
export const CatatanAbsensiModal = lazy(async () => ({
  default: (await import('./CatatanAbsensiModal')).CatatanAbsensiModal,
}))

/** What students are given for a lesson that is held online. */
export const OnlineLesson = lazy(() => import('./OnlineLesson'))

/** A lesson's journal. */
export const JurnalKbmModal = lazy(() => import('./JurnalKbmModal'))

/** Whichever dialog a lesson's button has asked for: see `useLessonDialog` in `state.ts`. */
export const LessonDialog = lazy(() => import('./LessonDialog'))
