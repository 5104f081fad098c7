/*
 * Frames the question bank view as a page, switched to school-wide.
 */
import { Card, Page } from '@/ui/frame/Page'

import CbtBankSoalView from './CbtBankSoalView'

export default function CbtBankSoalPage() {
  return (
    <Page title="Bank Soal">
      <Card>
        <CbtBankSoalView isSchoolWide />
      </Card>
    </Page>
  )
}
