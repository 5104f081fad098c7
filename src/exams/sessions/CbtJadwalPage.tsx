/*
 * Shows the school-wide session list and, for those who manage exams, a tab that switches to the
 * committee's desk. The view starts on the list and only the tabs change it, so other readers stay
 * there. The desk is loaded when first opened.
 */
import { lazy, Suspense, useState } from 'react'

import { useIsReader } from '@/core/rights'
import { useCbtRealtimeInvalidation } from '@/exams/queries'
import { managesExams, readsExams } from '@/exams/readers'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Spinner } from '@/ui/feedback/Feedback'
import { Card, Page } from '@/ui/frame/Page'
import { PageLayout } from '@/ui/frame/PageLayout'

import CbtJadwalView from './CbtJadwalView'

const CbtPanitiaOrchestratorView = lazy(() => import('@/exams/desk/CbtPanitiaOrchestratorView'))

const views = [
  { id: 'sessions', label: 'Daftar Sesi' },
  { id: 'committee', label: 'Meja Kerja Panitia' },
]

export default function CbtJadwalPage() {
  const isCommittee = useIsReader(managesExams)
  const canView = useIsReader(readsExams)
  const [view, setView] = useState('sessions')
  // Stands before the early return because hooks must run in the same order on every render. It is
  // switched on for the session list only.
  useCbtRealtimeInvalidation(view === 'sessions')
  if (!canView) return <PageLayout title="Jadwal Ujian" canView={false} />
  return (
    <Page title="Jadwal Ujian">
      {isCommittee && (
        <div className="flex max-lg:px-gutter max-lg:pt-2">
          <TabSwitcher aria-label="Tampilan" options={views} value={view} onChange={setView} />
        </div>
      )}
      {view === 'committee' ? (
        <Suspense fallback={<Spinner />}>
          <div data-inset className="max-lg:px-gutter">
            <CbtPanitiaOrchestratorView />
          </div>
        </Suspense>
      ) : (
        <Card>
          <CbtJadwalView isSchoolWide />
        </Card>
      )}
    </Page>
  )
}
