import { lazy } from 'react'

export const PenempatanPklPage = lazy(() => import('./PenempatanPklPage'))
