import { lazy } from 'react'

export const AbsensiPklView = lazy(() => import('./AbsensiPklView'))
export const MonitoringPklSection = lazy(() => import('./MonitoringPklSection'))
