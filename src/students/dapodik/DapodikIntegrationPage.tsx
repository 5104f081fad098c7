/*
 * Shows the Dapodik workbench inside the academic page frame, which receives the view right worked
 * out from one permission and two role flags.
 */
import { useRights } from '@/core/rights'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import DapodikIntegrationView from './DapodikIntegrationView'

export default function DapodikIntegrationPage() {
  const may = useRights({ view: 'academic.dapodik.view' }, 'isKurikulum', 'isTUKepala')
  return (
    <AcademicPageLayout title="Integrasi Dapodik" hardeningModuleKey="academic_dapodik" canView={may.view}>
      <DapodikIntegrationView />
    </AcademicPageLayout>
  )
}
