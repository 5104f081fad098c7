import { useCbtRealtimeInvalidation } from '@/exams/queries'
import { Card, Page } from '@/ui/frame/Page'

import CbtBankSoalView from './CbtBankSoalView'

export default function CbtBankSoalPage() {
  useCbtRealtimeInvalidation()
  return (
    <Page title="Bank Soal">
      <Card>
        <CbtBankSoalView isSchoolWide />
      </Card>
    </Page>
  )
}
