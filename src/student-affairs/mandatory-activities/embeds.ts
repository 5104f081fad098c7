import { lazy } from 'react'

/** Which teachers must attend each activity. */
export const KegiatanWajibPolicyPanel = lazy(() => import('./KegiatanWajibPolicyPanel'))
