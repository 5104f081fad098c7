import { lazy } from 'react'

/** Also a section of the curriculum office's workspace. */
export const GuruMapelView = lazy(() => import('./GuruMapelView'))
