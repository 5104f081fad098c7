import { lazy } from 'react'

/** Where a teacher writes the learning goals of a subject. */
export const AtpBuilderModal = lazy(() => import('./AtpBuilderModal'))
/** Derives the assessment criteria from those goals. */
export const KktpBuilderModal = lazy(() => import('./KktpBuilderModal'))
/** Derives the yearly or the semester programme. */
export const ProtaPromesBuilderModal = lazy(() => import('./ProtaPromesBuilderModal'))
