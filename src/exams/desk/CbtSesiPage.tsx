import { useExamViewer } from '@/exams/viewer'
import { Page } from '@/ui/frame/Page'

import { BoardOverview } from './BoardOverview'
import CbtPanitiaOrchestratorView from './CbtPanitiaOrchestratorView'

export default function CbtSesiPage() {
  const { isManager } = useExamViewer()
  return (
    <Page title="Sesi Ujian">
      <div data-inset className="max-lg:p-gutter">
        {isManager ? <CbtPanitiaOrchestratorView firstPhase="fase_5_monitor" /> : <BoardOverview />}
      </div>
    </Page>
  )
}
