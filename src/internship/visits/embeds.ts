/*
 * Loads each visit screen when it first renders; a Suspense boundary must stand above it.
 */
import { lazy } from 'react'

export const HubinPklKunjunganModal = lazy(() => import('./HubinPklKunjunganModal'))
export const HubinPklPrintMonitoringModal = lazy(() => import('./HubinPklPrintMonitoringModal'))
export const KunjunganPklView = lazy(() => import('./KunjunganPklView'))
