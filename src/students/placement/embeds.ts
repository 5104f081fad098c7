/*
 * Offers two placement pages whose code loads on first rendering.
 */
import { lazy } from 'react'

export const PpdbMappingPage = lazy(() => import('./PpdbMappingPage'))
export const RegistrasiSiswaPage = lazy(() => import('./RegistrasiSiswaPage'))
