import { useRoleFlags } from '@/core/rights'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import PerangkatAjarView from './PerangkatAjarView'

export default function PerangkatAjarPage() {
  const { user, can, isKepsek } = useRoleFlags()
  return (
    <AcademicPageLayout title="Perangkat Ajar" canView={!!user?.guru_profile || isKepsek || can('curriculum.view')}>
      <PerangkatAjarView isSchoolWide />
    </AcademicPageLayout>
  )
}
