/*
 * Gives those who manage exams the committee's desk, opened at the monitoring phase, and others
 * who may oversee exams the board overview. Anyone without the right to oversee gets the layout
 * with canView off, whether manager or not.
 */
import { useIsReader } from '@/core/rights'
import { managesExams, overseesExams } from '@/exams/readers'
import { Page } from '@/ui/frame/Page'
import { PageLayout } from '@/ui/frame/PageLayout'

import { BoardOverview } from './BoardOverview'
import CbtPanitiaOrchestratorView from './CbtPanitiaOrchestratorView'

export default function CbtSesiPage() {
  const isManager = useIsReader(managesExams)
  const canView = useIsReader(overseesExams)
  if (!canView) return <PageLayout title="Sesi Ujian" canView={false} />
  return (
    <Page title="Sesi Ujian">
      <div data-inset className="max-lg:p-gutter">
        {isManager ? <CbtPanitiaOrchestratorView firstPhase="fase_5_monitor" /> : <BoardOverview />}
      </div>
    </Page>
  )
}
