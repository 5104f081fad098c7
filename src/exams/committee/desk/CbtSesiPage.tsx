import { Page } from '@/ui/frame/Page'

import CbtPanitiaOrchestratorView from './CbtPanitiaOrchestratorView'

export default function CbtSesiPage() {
  return (
    <Page title="Sesi Ujian">
      <CbtPanitiaOrchestratorView firstPhase="fase_5_monitor" />
    </Page>
  )
}
