import { lazy } from 'react'

/** A teacher or staff member's record, to add, change or show. */
export const GuruForm = lazy(() => import('./GuruForm'))
/** Also a section of the administrator's workspace. */
export const GuruPage = lazy(() => import('./GuruPage'))
