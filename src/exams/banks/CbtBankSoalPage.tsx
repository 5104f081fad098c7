/*
 * Shows the school-wide list of question banks to those who may read exams, and a page without a
 * view to others.
 */
import { useIsReader } from '@/core/rights'
import { useCbtRealtimeInvalidation } from '@/exams/queries'
import { readsExams } from '@/exams/readers'
import { Card, Page } from '@/ui/frame/Page'
import { PageLayout } from '@/ui/frame/PageLayout'

import CbtBankSoalView from './CbtBankSoalView'

export default function CbtBankSoalPage() {
  // Stands before the early return, because hooks must run in the same order on each render.
  useCbtRealtimeInvalidation()
  if (!useIsReader(readsExams)) return <PageLayout title="Bank Soal" canView={false} />
  return (
    <Page title="Bank Soal">
      <Card>
        <CbtBankSoalView isSchoolWide />
      </Card>
    </Page>
  )
}
