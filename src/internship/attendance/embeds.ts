import { lazy } from 'react'

export const AbsensiPklSection = lazy(() => import('./AbsensiPklSection'))
export const AbsensiPklView = lazy(() => import('./AbsensiPklView'))
export const MonitoringPklSection = lazy(() => import('./MonitoringPklSection'))
