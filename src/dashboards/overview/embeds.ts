import { lazy } from 'react'

/** What a new school still has to set up. It draws nothing once all is done. */
export const OnboardingDashboard = lazy(() => import('./OnboardingDashboard'))
