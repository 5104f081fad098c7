import { lazy } from 'react'

export const DapodikIntegrationPage = lazy(() => import('./DapodikIntegrationPage'))
/** The same without a page's frame. */
export const DapodikIntegrationView = lazy(() => import('./DapodikIntegrationView'))
