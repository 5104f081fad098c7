import { lazy } from 'react'

/** The committee's view of one grade's classes against its subjects. */
export const DeskMatrix = lazy(() => import('./DeskMatrix'))
