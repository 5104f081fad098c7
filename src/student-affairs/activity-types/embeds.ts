/*
 * Offers the page as a lazy component, fetched when first rendered.
 */
import { lazy } from 'react'

export const JenisKegiatanMasterPage = lazy(() => import('./JenisKegiatanMasterPage'))
