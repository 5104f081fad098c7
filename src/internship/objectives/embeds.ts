import { lazy } from 'react'

/** What a major's interns learn at each partner, and the matrix of it. */
export const PklDeskripsiTab = lazy(() => import('./PklDeskripsiTab'))
