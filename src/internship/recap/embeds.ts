/*
 * Defers loading the recap view until it is first rendered.
 */
import { lazy } from 'react'

export const RekapAbsensiPklView = lazy(() => import('./RekapAbsensiPklView'))
