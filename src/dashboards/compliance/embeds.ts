import { lazy } from 'react'

/** Whose card, number or account is still missing. */
export const PlatformComplianceView = lazy(() => import('./PlatformComplianceView'))
