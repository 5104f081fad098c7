/*
 * Shows the teaching documents of the whole school inside the academic page frame, passing on
 * whether this user may read them.
 */
import { useIsReader } from '@/core/rights'
import { readsTeachingDocuments } from '@/curriculum/readers'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import PerangkatAjarView from './PerangkatAjarView'

export default function PerangkatAjarPage() {
  return (
    <AcademicPageLayout title="Perangkat Ajar" canView={useIsReader(readsTeachingDocuments)}>
      <PerangkatAjarView isSchoolWide />
    </AcademicPageLayout>
  )
}
