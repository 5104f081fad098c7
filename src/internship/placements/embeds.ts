import { lazy } from 'react'

export const PenempatanPklPage = lazy(() => import('./PenempatanPklPage'))
export const PenempatanPklView = lazy(() => import('./PenempatanPklView'))
