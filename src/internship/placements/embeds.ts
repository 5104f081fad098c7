import { lazy } from 'react'

export const PenempatanPklPage = lazy(() => import('./PenempatanPklPage'))

/** The assignment letter's sheet, for whoever opens it again. */
export const loadSuratTugasSheet = async () => (await import('./SuratTugasSheet')).SuratTugasSheet
