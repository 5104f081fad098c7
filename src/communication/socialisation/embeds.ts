import { lazy } from 'react'

/** Manages the meeting in which teachers are introduced to the platform. */
export const RapatSosialisasiPanel = lazy(() => import('./RapatSosialisasiPanel'))
/** Lets a teacher confirm attendance with the meeting's QR code. */
export const TeacherSosialisasiScanModal = lazy(() => import('./TeacherSosialisasiScanModal'))
/** Offers that dialog while a meeting is live, and is nothing otherwise. */
export const SosialisasiBanner = lazy(() => import('./SosialisasiBanner'))
