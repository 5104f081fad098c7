import { lazy } from 'react'

/** Summonses of parents, from scheduling to the minutes. */
export const PemanggilanSection = lazy(() => import('./PemanggilanSection'))

/** A new summons, perhaps begun from a counselling session: `start` fills it in beforehand. */
export const PemanggilanForm = lazy(() => import('./PemanggilanForm'))

/** Referrals of cases to somebody outside the counselling desk. */
export const RujukanSection = lazy(() => import('./RujukanSection'))

/** A new referral, also for homeroom teachers: `start` fills it in beforehand. */
export const RujukanForm = lazy(() => import('./RujukanForm'))
