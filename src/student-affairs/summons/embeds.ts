import { lazy } from 'react'

/** A new referral, also for homeroom teachers: `start` fills it in beforehand. */
export const RujukanForm = lazy(() => import('./RujukanForm'))
