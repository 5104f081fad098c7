import { lazy } from 'react'

export const KurikulumCbtTab = lazy(() => import('./KurikulumCbtTab'))
export const CbtPanitiaOrchestratorView = lazy(() => import('./CbtPanitiaOrchestratorView'))
