/*
 * Defers loading the tab's code until it is first rendered.
 */
import { lazy } from 'react'

export const KurikulumCbtTab = lazy(() => import('./KurikulumCbtTab'))
