/*
 * Loads the committee's desk on demand inside a tab, with a spinner meanwhile, and leaves it to
 * open at its default phase.
 */
import { lazy, Suspense } from 'react'

import { Spinner } from '@/ui/feedback/Feedback'

const CbtPanitiaOrchestratorView = lazy(() => import('./CbtPanitiaOrchestratorView'))

export default function KurikulumCbtTab() {
  return (
    <Suspense fallback={<Spinner text="Memuat Meja Kerja Panitia CBT..." />}>
      <div data-inset className="max-lg:p-gutter">
        <CbtPanitiaOrchestratorView />
      </div>
    </Suspense>
  )
}
