/*
 * Loads the attendance view only when it is first rendered.
 */
import { lazy } from 'react'

export const AbsensiPklView = lazy(() => import('./AbsensiPklView'))
