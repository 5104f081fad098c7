/*
 * Frames the exam timetable view as a page, switched to school-wide.
 */
import { Card, Page } from '@/ui/frame/Page'

import CbtJadwalView from './CbtJadwalView'

export default function CbtJadwalPage() {
  return (
    <Page title="Jadwal Ujian">
      <Card>
        <CbtJadwalView isSchoolWide />
      </Card>
    </Page>
  )
}
