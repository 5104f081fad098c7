/*
 * Wraps the committee's exam view in a page titled "Sesi Ujian" and starts it at `fase_5_monitor`.
 */
import { Page } from '@/ui/frame/Page'

import CbtPanitiaOrchestratorView from './CbtPanitiaOrchestratorView'

export default function CbtSesiPage() {
  return (
    <Page title="Sesi Ujian">
      <div data-inset className="max-lg:p-gutter">
        <CbtPanitiaOrchestratorView firstPhase="fase_5_monitor" />
      </div>
    </Page>
  )
}
