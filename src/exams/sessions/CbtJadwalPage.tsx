import { lazy, Suspense, useState } from 'react'

import { useCan } from '@/core/auth'
import { useCbtRealtimeInvalidation } from '@/exams/queries'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Spinner } from '@/ui/feedback/Feedback'
import { Card, Page } from '@/ui/frame/Page'

import CbtJadwalView from './CbtJadwalView'

const CbtPanitiaOrchestratorView = lazy(() => import('@/exams/desk/CbtPanitiaOrchestratorView'))

const views = [
  { id: 'sessions', label: 'Daftar Sesi' },
  { id: 'committee', label: 'Meja Kerja Panitia' },
]

export default function CbtJadwalPage() {
  const isCommittee = useCan('cbt.exam.manage')
  const [view, setView] = useState('sessions')
  useCbtRealtimeInvalidation(view === 'sessions')
  return (
    <Page title="Jadwal Ujian">
      {isCommittee && (
        <TabSwitcher
          className="self-start max-lg:mx-gutter max-lg:mt-2"
          aria-label="Tampilan"
          options={views}
          value={view}
          onChange={setView}
        />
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
